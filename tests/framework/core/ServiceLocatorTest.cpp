/*
 * Checks how the core registers, finds and removes custom services, runs tickers, and reports
 * mistakes in the log instead of throwing. Services are stored under the type given at
 * registration, and the greeters show whether the right object comes back. Two further tests need
 * no core: one uses Services with no locator set, the other parses version numbers.
 */
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

struct IGreeter : ICustomService {
  virtual std::string Greet() = 0;
};
// As the first base of Greeter it moves the IGreeter part away from the start of the object. A
// lookup that handed out the raw address without converting it would then call through the wrong
// part.
struct Padding {
  virtual ~Padding() = default;
  int Number = 0;
};
struct Greeter : Padding, IGreeter {
  std::string Greet() override { return "hello"; }
};
struct SceneGreeter : Tracked, IGreeter {
  std::string Greet() override { return "hello from the scene"; }
};

using ServiceLocatorTest = CoreTest;

TEST_F(ServiceLocatorTest, FindsServicesByTheirExactRegisteredType) {
  std::string greeted;
  // Registered before the service exists; the callback runs during AddService().
  Core->OnServiceCreated<IGreeter>().Then([&](IGreeter* greeter) { greeted = greeter->Greet(); });
  Core->AddService<IGreeter>(std::make_shared<Greeter>());
  EXPECT_EQ(greeted, "hello");
  EXPECT_EQ(Core->GetService<IGreeter>()->Greet(), "hello");
  // TryGetService() returns null silently, while GetService() below also logs an error.
  EXPECT_EQ(Core->TryGetService<Greeter>(), nullptr);
  EXPECT_EQ(Logged(), "added custom service: Halvik.Greeter as Halvik.IGreeter\n");

  // The second registration is refused and the first service stays.
  Core->AddService<IGreeter>(std::make_shared<Greeter>());
  EXPECT_EQ(Core->GetService<Greeter>(), nullptr);
  Core->RemoveService<IGreeter>();
  Core->RemoveService<IGreeter>();
  EXPECT_EQ(Logged(),
            "[ERROR] service already added, skipping: Halvik.Greeter as Halvik.IGreeter\n"
            "[ERROR] cannot find service: Halvik.Greeter\n"
            "custom service removed: Halvik.IGreeter\n"
            "[WARNING] custom service not found: Halvik.IGreeter\n");
}

TEST_F(ServiceLocatorTest, SelfRemovalLogsOnlyErrors) {
  const auto greeter = std::make_shared<Greeter>();
  Core->AddService<IGreeter>(greeter);
  Logged();
  Core->RemoveService<IGreeter>(nullptr);
  EXPECT_TRUE(Core->HasService<IGreeter>());
  // Removing by instance logs nothing on success, unlike removal by type alone. The repeated call
  // finds nothing and warns.
  Core->RemoveService<IGreeter>(greeter.get());
  Core->RemoveService<IGreeter>(greeter.get());
  EXPECT_EQ(Logged(), "[WARNING] trying to remove null service\n[WARNING] custom service not found: Halvik.IGreeter\n");
}

TEST_F(ServiceLocatorTest, DropsADestroyedSceneService) {
  auto greeter = std::make_unique<SceneGreeter>();
  // The scene keeps ownership and the core gets a plain pointer, so destroying the object must be
  // enough to make the service disappear.
  Core->AddSceneService<IGreeter>(greeter.get());
  EXPECT_EQ(Core->GetAllCustomServices().size(), 1u);
  greeter.reset();
  EXPECT_FALSE(Core->HasService<IGreeter>());
  EXPECT_TRUE(Core->GetAllCustomServices().empty());
}

struct Ticker : IMainThreadTicker {
  explicit Ticker(std::function<void()> action) : Action(std::move(action)) {}
  void Tick() override { Action(); }
  std::function<void()> Action;
};

TEST_F(ServiceLocatorTest, TicksInOrderOfRegistrationAfterTheDispatcher) {
  std::string ticked;
  auto second = std::make_shared<Ticker>([&] { ticked += "2"; });
  auto first = std::make_shared<Ticker>([&] {
    ticked += std::to_string(Core->FrameCountProvider->GetFrameCount());
    // Adds the other ticker during a tick. The size limit keeps this from happening again in the
    // second tick, when the text is already longer.
    if (ticked.size() < 3) Core->AddTicker(second);
  });
  Core->AddTicker(first);
  // A null ticker is ignored without a message, as the log check below shows.
  Core->AddTicker(nullptr);
  Core->Dispatcher->TryExecuteOnMainThreadAsync(
      [&] { ticked += std::to_string(Core->FrameCountProvider->GetFrameCount()); });
  Core->Tick();
  // The dispatcher's action runs first and still sees frame 0, then the first ticker sees frame 1,
  // and the ticker it added runs in the same tick and writes "2".
  EXPECT_EQ(ticked, "012");

  Core->AddTicker(first);
  EXPECT_EQ(Logged(), "[ERROR] IMainThreadTicker Halvik.Ticker already present, skipping...\n");
  Core->RemoveTicker(second.get());
  Core->Tick();
  // The last "2" is the frame number from the first ticker, as the second one was removed.
  EXPECT_EQ(ticked, "0122");
}

TEST(Services, ReportsAMissingLocatorOnEveryAccess) {
  std::string console;
  Console::SetListeners([&](const ConsoleMessage& message) { console += message.Text + "\n"; }, {});
  EXPECT_FALSE(Services::Initialized());
  EXPECT_EQ(Services::Core(), nullptr);
  // Core() and Log() each report the missing locator, yet Log() still returns a logger that
  // reaches the console.
  Services::Log()->Info("hello");
  Console::SetListeners({}, {});
  EXPECT_EQ(console, "MISSING SERVICE LOCATOR\nMISSING SERVICE LOCATOR\n[INFO] hello\n");
}

TEST(Version, HasTwoToFourNumbers) {
  EXPECT_EQ(Version::Parse("1.24.3").Numbers, (std::vector<std::int32_t>{1, 24, 3}));
  // Parts compare as numbers; as text "1.10" would come first.
  EXPECT_LT(Version::Parse("1.9"), Version::Parse("1.10"));
  for (const char* wrong : {"", "1", "1.", "1.x", "1.-2", "1.2.3.4.5"}) {
    EXPECT_THROW(Version::Parse(wrong), std::invalid_argument) << wrong;
  }
}

}  // namespace
}  // namespace Halvik
