/*
 * Checks how the hub queues raised events and hands them to listeners by type when Core->Tick()
 * runs. Listener writes what it gets into one string, so a single comparison covers both content
 * and order, while Counter only sums scores. With the fixture's hub, a test subscribes, raises,
 * ticks and then compares, since raising alone delivers nothing.
 */
#include <thread>

#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

struct Rolled : IEventData {
  explicit Rolled(int score) : Score(score) {}
  int Score;
};
struct RolledWell : Rolled {
  using Rolled::Rolled;
};
struct Ended : IEventData {};

struct Listener : Tracked, IEventListener<Rolled>, IEventListener<Ended>, IEventListener<std::int32_t> {
  void OnEvent(Rolled& event) override {
    Received += std::to_string(event.Score) + " ";
    if (event.Score == 0) throw std::runtime_error("no score");
    // Raising from inside a delivery queues the new event behind those already waiting, so its
    // "end" comes after them.
    if (event.Score == 7) Services::Core()->EventsHub->Rise(std::make_shared<Ended>());
  }
  void OnEvent(Ended&) override { Received += "end "; }
  void OnEvent(std::int32_t& number) override { Received += "number " + std::to_string(number) + " "; }

  std::string Received;
};

class EventsHubThreads : public CoreTest {
 protected:
  EventsHub& Hub = *Core->EventsHub;
};

TEST_F(EventsHubThreads, DeliversInOrderToCurrentListenersOfTheExactType) {
  Listener early, late;
  auto gone = std::make_unique<Listener>();
  Hub.Subscribe<Rolled>(&early);
  Hub.Subscribe<Rolled>(&early);
  Hub.Subscribe<Rolled>(gone.get());
  Hub.Subscribe<Ended>(&early);
  // The 8 goes out under its runtime type, RolledWell, which has no listener here, so it is
  // missing from the results. RiseAs<Rolled> below is what lets the 10 through.
  const std::shared_ptr<IEventData> several[] = {std::make_shared<Rolled>(7), std::make_shared<RolledWell>(8),
                                                 std::make_shared<Rolled>(9)};
  Hub.Rise(several);
  Hub.RiseAs<Rolled>(std::make_shared<RolledWell>(10));
  EXPECT_EQ(early.Received, "");
  // Listeners are looked up at delivery, not when raising: this one is gone by then and is
  // skipped, while the one subscribed next still gets the earlier events.
  gone.reset();
  Hub.Subscribe<Rolled>(&late);
  Core->Tick();
  // The double subscription yields one "7". Both listeners raise an Ended on 7, hence two "end",
  // and only this one subscribed to Ended.
  EXPECT_EQ(early.Received, "7 9 10 end end ");
  EXPECT_EQ(late.Received, "7 9 10 ");
}

TEST_F(EventsHubThreads, KeepsTheOwnerOfAPublishedValueAlive) {
  Listener listener;
  Hub.Subscribe<std::int32_t>(&listener);
  auto owner = std::make_shared<std::vector<std::int32_t>>(3, 5);
  std::weak_ptr life = owner;
  std::int32_t* number = &(*owner)[1];
  // The aliasing pointer points to one element but shares ownership of the whole vector. A void
  // pointer carries no type, so the type is passed along.
  Hub.Rise(std::shared_ptr<void>(std::move(owner), number), typeid(std::int32_t));
  EXPECT_FALSE(life.expired());
  Core->Tick();
  EXPECT_EQ(listener.Received, "number 5 ");
  EXPECT_TRUE(life.expired());
}

TEST_F(EventsHubThreads, AListenerExceptionAbortsOnlyThatEvent) {
  Listener first, second;
  Hub.Subscribe<Rolled>(&first);
  Hub.Subscribe<Rolled>(&second);
  Hub.Rise(std::make_shared<Rolled>(0));
  Hub.Rise(std::make_shared<Rolled>(1));
  // The exception leaves Tick() before the second listener gets the 0. The 1 stays queued and
  // needs another tick.
  EXPECT_THROW(Core->Tick(), std::runtime_error);
  Core->Tick();
  EXPECT_EQ(first.Received, "0 1 ");
  EXPECT_EQ(second.Received, "1 ");
}

TEST_F(EventsHubThreads, WarnsAboutNullEvents) {
  Hub.Rise(nullptr);
  Hub.Rise(std::span<const std::shared_ptr<IEventData>>());
  Hub.LoggingEnabled = true;
  Hub.Rise(std::make_shared<Ended>());
  Core->Tick();
  EXPECT_EQ(Logged(),
            "[WARNING] [EVENTS_HUB] multiple events is null or empty\n"
            "[WARNING] [EVENTS_HUB] neglecting null event\n"
            "[EVENTS_HUB] rising event: Ended\nHalvik.Ended\n");
}

TEST(EventsHubAloneThreads, DropsEventsWithoutADispatcher) {
  Listener listener;
  EventsHub hub(nullptr, nullptr);
  hub.Subscribe<Ended>(&listener);
  hub.Rise(std::make_shared<Ended>());
  EXPECT_EQ(listener.Received, "");
}

struct Counter : Tracked, IEventListener<Rolled> {
  void OnEvent(Rolled& event) override { Sum += event.Score; }
  std::int64_t Sum = 0;
};

TEST_F(EventsHubThreads, AcceptsEventsFromAnyThread) {
  Counter counter;
  Hub.Subscribe<Rolled>(&counter);
  std::vector<std::jthread> raisers;
  // Each thread adds 1 + ... + 1000 = 500'500. A lost event would keep the loop below ticking
  // forever; a duplicated one could show as a larger sum.
  for (int thread = 0; thread < 4; ++thread) {
    raisers.emplace_back([&] {
      for (int i = 1; i <= 1000; ++i) Hub.Rise(std::make_shared<Rolled>(i));
    });
  }
  while (counter.Sum < 4 * 500'500) Core->Tick();
  EXPECT_EQ(counter.Sum, 4 * 500'500);
}

}  // namespace
}  // namespace Halvik
