/*
 * Exercises the services that run at game start against hand-written SDK doubles: Firebase
 * initialisation, collection of deep links, and attribution. The doubles either hold back their
 * answers or write down the calls they get, so a test decides when a step succeeds and then checks
 * what followed. Time moves through Core->Tick and the fixed frame steps of Pass.
 */
#include "engine/app/Application.h"
#include "engine/base/Values.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "services/platform/DeepLinksCollector.h"
#include "services/platform/IAppLinks.h"
#include "services/platform/analytics/Analytics.h"
#include "services/platform/analytics/AnalyticsPurchaseEvent.h"
#include "services/platform/attribution/AppsFlyerService.h"
#include "services/platform/firebase/FirebaseCore.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {
namespace {

// A check stays pending until the test resolves its entry in Checks; the returned promise shares
// its state with the stored one. The number of entries tells how often the service asked.
struct ScriptedFirebase : IFirebaseSdk {
  Promise<DependencyStatus> CheckAndFixDependencies() override { return Checks.emplace_back(); }
  Promise<> RequestMessagingPermission() override { return {}; }
  Promise<std::string> GetMessagingToken() override { return {}; }

  std::vector<Promise<DependencyStatus>> Checks;
};

struct LaunchLink : IAppLinks {
  std::string LaunchUrl() const override { return "https://example.com/login?token=secret"; }
};

// Calls gathers the app id, the start and the events in one string, so a single comparison covers
// content, order and repeats. Listener lets a test play the SDK's callbacks.
struct RecordingAttribution : AppsFlyer::IAppsFlyerSdk {
  void Initialize(const std::string&, const std::string& appId, AppsFlyer::AppsFlyerListener& listener) override {
    Calls += appId + " ";
    Listener = &listener;
  }
  void Start() override { Calls += "start "; }
  bool IsInitialized() const override { return Listener != nullptr; }
  std::string GetAttributionId() const override { return "install-1"; }
  void SetCustomerUserId(const std::string&) override {}
  void SendEvent(const std::string& name, const AppsFlyer::Values& values) override { Calls += name + ToJson(values); }
  void DebugLog(const std::string&, const std::string&) override {}

  std::string Calls;
  AppsFlyer::AppsFlyerListener* Listener = nullptr;
};

class PlatformStartTest : public SceneCoreTest {
 protected:
  PlatformStartTest() {
    Engine::Application::Start({.DataFolder = Folder});
    Core->AddSceneService<ICoroutineRunner>(&SceneObject::Create("runner").AddComponent<CoroutineRunner>());
    Core->AddService<AppsFlyer::IAppsFlyerSdk>(Attribution);
  }

  static void Pass(double seconds) {
    // A step of 0.125 is exact in binary, so the countdown reaches zero without rounding error:
    // Pass(4) runs exactly 32 frames.
    for (; seconds > 0; seconds -= 0.125) FrameLoop::Step(0.125f);
  }

  std::shared_ptr<RecordingAttribution> Attribution = std::make_shared<RecordingAttribution>();
};

TEST_F(PlatformStartTest, QueuedActionsRunOnceAfterASuccessfulCheck) {
  const auto sdk = std::make_shared<ScriptedFirebase>();
  Core->AddService<IFirebaseSdk>(sdk);
  FirebaseCore firebase(*Core);
  std::string trace;
  firebase.ExecuteWhenInitialized([&] { trace += "early "; });
  firebase.Initialize();
  // Initialising again while a check is pending must join it, which is why one entry is expected
  // in Checks.
  firebase.Initialize();
  ASSERT_EQ(sdk->Checks.size(), 1u);
  sdk->Checks[0].Resolve(DependencyStatus::UnavailableUpdateRequired);
  Core->Tick();
  EXPECT_EQ(trace, "");

  // The failed check above must not block a retry. The first round runs the queued action; the
  // second would add another "early" if the queue were not emptied.
  for (int attempt = 0; attempt < 2; ++attempt) {
    firebase.Initialize();
    sdk->Checks.back().Resolve(DependencyStatus::Available);
    Core->Tick();
  }
  // No tick follows, so after a success the action has to run inside the call itself.
  firebase.ExecuteWhenInitialized([&] { trace += "late"; });
  EXPECT_EQ(trace, "early late");
}

TEST_F(PlatformStartTest, CollectsLinksAndKeepsTheirQueriesOutOfTheLog) {
  const auto links = std::make_shared<LaunchLink>();
  Core->AddService<IAppLinks>(links);
  SceneObject::Create("links").AddComponent<DeepLinksCollector>();
  DeepLinksCollector& collector = *Core->GetService<DeepLinksCollector>();
  // The empty link is dropped: the count of 2 below is the launch link plus the game link.
  links->Activated.Raise("");
  links->Activated.Raise("game://open#secret");

  ASSERT_EQ(collector.TotalCount(), 2u);
  EXPECT_EQ(collector.GetWaitingLinks()[0]->Url, links->LaunchUrl());
  // A processed link leaves the waiting list, so the second link moves up to index 0.
  collector.GetWaitingLinks()[0]->MarkProcessed();
  EXPECT_EQ(collector.ProcessedCount(), 1u);
  EXPECT_EQ(collector.GetWaitingLinks().at(0)->Url, "game://open#secret");
  EXPECT_EQ(Logged().find("secret"), std::string::npos);
}

TEST_F(PlatformStartTest, AttributionStartsOnceAndReceivesPurchasesAndLinks) {
  Analytics::Create(*Core);
  AppsFlyer::AppsFlyerService::Create();
  Analytics& analytics = *Core->GetService<Analytics>();
  analytics.Initialize();
  // This is a second service object on the same SDK, yet one "start" is expected, so the guard
  // against starting twice has to hold across objects.
  AppsFlyer::AppsFlyerService().Initialize();
  const auto purchase = AnalyticsPurchaseEvent::Create(*Money::Parse("4.99"), "EUR", "gems");
  analytics.SendPurchaseEvent(&purchase);
  EXPECT_EQ(Attribution->Calls,
            R"(com.example.wavecrest start af_purchase{"af_currency":"EUR","af_quantity":"1","af_revenue":"4.99"})");

  auto& deferred = Core->GetService<AppsFlyer::AppsFlyerService>()->DeferredDeepLink;
  Attribution->Listener->OnConversionDataSuccess("campaign");
  // An empty campaign must not replace the one received before. Reading the data below also clears
  // the changed flag.
  Attribution->Listener->OnConversionDataSuccess("");
  EXPECT_TRUE(deferred.HasChanged());
  EXPECT_EQ(deferred.DeepLinkData(), "campaign");
  EXPECT_FALSE(deferred.HasChanged());
}

TEST_F(PlatformStartTest, SendsTheAttributionIdUntilItIsAccepted) {
  AppsFlyer::AppsFlyerService service;
  std::vector<std::function<void(bool)>> sends;
  const auto send = [&](const std::string&, std::function<void(bool)> onFinished) { sends.push_back(onFinished); };
  // Asked for before Initialize, the send has to wait: four seconds pass without a call, and it
  // goes out once the service runs.
  service.SendAccountData(send);
  Pass(4);
  EXPECT_EQ(sends.size(), 0u);
  service.Initialize();
  Pass(8);
  ASSERT_EQ(sends.size(), 1u);
  // A refusal leads to another send within three seconds. After the accepted one, even a new
  // request sends nothing, so the count stays at 2.
  sends[0](false);
  Pass(3);
  ASSERT_EQ(sends.size(), 2u);
  sends[1](true);
  service.SendAccountData(send);
  Pass(8);
  EXPECT_EQ(sends.size(), 2u);
}

}  // namespace
}  // namespace Halvik
