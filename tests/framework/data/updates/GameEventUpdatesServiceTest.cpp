/*
 * Checks a service that raises game events when timestamps supplied by its providers fall due. Two
 * providers draw their moments from lists of lotteries, and the fixture subscribes to one update
 * type for each and writes what it receives into a string. Until drives a test: it moves the
 * shared clock, runs a frame step and a core tick, and returns what arrived. The clock and the
 * provider list live outside the service, so they must be set before a service is created, which
 * the fixture's constructor does.
 */
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/data/updates/GameEventUpdatesService.h"
#include "framework/data/updates/TimedGameEventUpdatesProvider.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {
namespace {

struct Lottery : ITimedEvent {
  explicit Lottery(std::vector<std::int64_t> moments) : Moments(std::move(moments)) {}
  std::vector<std::int64_t> GetUpdateTimestamps() const override { return Moments; }
  std::vector<std::int64_t> Moments;
};

// Serves both as the source of lotteries and as the event that tells the service to schedule anew.
struct Lotteries : ITimedEventsProvider, IEventData {
  std::vector<const ITimedEvent*> GetTimedEvents() const override {
    std::vector<const ITimedEvent*> events;
    // The loop variable must be a reference, since the address of a copy would be dead on return.
    // The pointers hold until All is changed.
    for (const Lottery& lottery : All) events.push_back(&lottery);
    return events;
  }
  std::vector<Lottery> All;
};

// The number makes separate event types, so that updates of the two providers can be subscribed to
// and told apart.
template <int Kind>
struct Update : IGameEventUpdate {
  using IGameEventUpdate::IGameEventUpdate;
};

template <int Kind>
class Provider : public TimedGameEventUpdatesProvider<Lotteries> {
 public:
  explicit Provider(std::vector<Lottery> lotteries) { Source.All = std::move(lotteries); }
  Lotteries Source;

 private:
  const Lotteries* TimedEventsProvider() const override { return &Source; }
  std::shared_ptr<IGameEventUpdate> CreateGameEventUpdate(std::int64_t updateTs) const override {
    return std::make_shared<Update<Kind>>(updateTs);
  }
};

std::int64_t now;

class TestService : public GameEventUpdatesService {
 public:
  // Static, so the fixture can fill it before the scene creates the service.
  static inline std::vector<std::shared_ptr<IGameEventUpdatesProvider>> Providers;

 private:
  const std::vector<std::shared_ptr<IGameEventUpdatesProvider>>& GameEventsProviders() const override {
    return Providers;
  }
  std::function<std::int64_t()> CurrentTimestampProvider() const override {
    return [] { return now; };
  }
};

class GameEventUpdatesServiceTest : public SceneCoreTest,
                                    public Tracked,
                                    public IEventListener<Update<1>>,
                                    public IEventListener<Update<2>> {
 protected:
  GameEventUpdatesServiceTest() {
    Core->AddSceneService<ICoroutineRunner>(&SceneObject::Create("runner").AddComponent<CoroutineRunner>());
    Core->EventsHub->Subscribe<Update<1>>(this);
    Core->EventsHub->Subscribe<Update<2>>(this);
    now = 150;
    TestService::Providers = {_first, _second};
  }
  ~GameEventUpdatesServiceTest() override {
    // The scene goes first because the service in it hands out a reference to this list.
    SceneTree::DestroyAll();
    TestService::Providers.clear();
  }

  // Sets the clock, waits one polling interval and returns the events received.
  std::string Until(std::int64_t moment) {
    now = moment;
    FrameLoop::Step(1);
    Core->Tick();
    // Emptying the text lets the next call report just its own events.
    return std::exchange(_received, {});
  }

  std::shared_ptr<Provider<1>> _first{new Provider<1>({Lottery({100, 200}), Lottery({200})})};
  std::shared_ptr<Provider<2>> _second{new Provider<2>({Lottery({200, 300})})};

 private:
  void OnEvent(Update<1>& update) override { _received += "1:" + std::to_string(update.UpdateTimestamp) + " "; }
  void OnEvent(Update<2>& update) override { _received += "2:" + std::to_string(update.UpdateTimestamp) + " "; }

  std::string _received;
};

TEST_F(GameEventUpdatesServiceTest, RaisesUpdatesWhenTheyAreDue) {
  SceneObject::Create("service").AddComponent<TestService>();
  EXPECT_EQ(Until(199), "");
  // Two lotteries of the first provider share the moment 200, but it is raised once. The moment
  // 100 was past when the service started at 150 and isn't raised.
  EXPECT_EQ(Until(200), "1:200 2:200 ");
  EXPECT_EQ(Until(299), "");
  // The event carries the moment it was due, not the later time at which it was noticed.
  EXPECT_EQ(Until(301), "2:300 ");
  EXPECT_EQ(Until(1000), "");
}

TEST_F(GameEventUpdatesServiceTest, ReschedulesWhenTheEventsChange) {
  SceneObject::Create("service").AddComponent<TestService>();
  // The new moment takes effect through the event raised below.
  _first->Source.All = {Lottery({160})};
  Core->EventsHub->Rise(std::make_shared<Lotteries>());
  Core->Tick();
  EXPECT_EQ(Until(160), "1:160 ");
}

TEST_F(GameEventUpdatesServiceTest, ANewScheduleAfterASleepLosesNothing) {
  SceneObject::Create("service").AddComponent<TestService>();
  // The clock passes 200 without a poll in between, so both updates are due but not yet raised
  // when the schedule is replaced.
  now = 250;
  _first->Source.All.clear();  // it is over
  Core->EventsHub->Rise(std::make_shared<Lotteries>());
  Core->Tick();
  // The first provider no longer lists 200, yet its update arrives, so what was already due
  // survives the change of schedule.
  EXPECT_EQ(Until(250), "1:200 2:200 ");
}

TEST_F(GameEventUpdatesServiceTest, ADisabledServiceIsSilentAndDropsWhatItMissed) {
  auto& service = SceneObject::Create("service").AddComponent<TestService>();
  service.SetEnabled(false);
  EXPECT_FALSE(Core->HasService<GameEventUpdatesService>());
  // The updates for 200 fall due while the service is off. They are not made up for after it is
  // enabled, when 300 is the next to arrive.
  EXPECT_EQ(Until(250), "");
  service.SetEnabled(true);
  EXPECT_EQ(Until(300), "2:300 ");
}

}  // namespace
}  // namespace Halvik
