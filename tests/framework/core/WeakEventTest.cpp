/*
 * Checks that an event calls its live handlers in order of subscription, ignores duplicates and
 * destroyed listeners, and copes with changes made while it is being raised. A handler is a pair
 * of object and method, and each test reads the calls back from a string or a counter. Tracked
 * listeners can be destroyed without unsubscribing.
 */
#include <gtest/gtest.h>

#include "engine/base/Console.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {
namespace {

struct EventListener : Tracked {
  explicit EventListener(std::string& received, char name = 'x') : Received(received), Name(name) {}
  void On(int number) { Received += Name + std::to_string(number); }
  void OnOther() { Received += Name; }

  // A reference, so that several listeners write into one string and their order shows.
  std::string& Received;
  char Name;
};

TEST(WeakEvent, CallsEachLiveHandlerOnceInSubscriptionOrder) {
  std::string received;
  EventListener a(received, 'a');
  auto b = std::make_unique<EventListener>(received, 'b');
  EventListener c(received, 'c');
  WeakEvent<int> event;
  EXPECT_TRUE(event.Subscribe(&a, &EventListener::On));
  EXPECT_TRUE(event.Subscribe(b.get(), &EventListener::On));
  EXPECT_TRUE(event.Subscribe(&c, &EventListener::On));
  EXPECT_TRUE(event.Subscribe(&a, &EventListener::OnOther));
  // The same object with the same method is refused, while the line above was accepted because its
  // method differs.
  EXPECT_FALSE(event.Subscribe(&a, &EventListener::On));
  event.Raise(1);
  EXPECT_EQ(received, "a1b1c1a");

  received.clear();
  b.reset();
  event.Unsubscribe(&a, &EventListener::On);
  event.Subscribe(&a, &EventListener::On);
  event.Raise(2);
  // The dead b is skipped, and a's On has moved to the end by subscribing again: c gives "c2",
  // OnOther gives "a", On gives "a2".
  EXPECT_EQ(received, "c2aa2");
  EXPECT_EQ(event.CountHandlers(), 3u);
}

TEST(WeakEvent, HandlersAreEqualThroughBaseAndDerivedPointers) {
  struct Derived : EventListener {
    using EventListener::EventListener;
  };
  std::string received;
  Derived listener(received);
  WeakEvent<int> event;
  // Subscribed through the base pointer but refused and removed through the derived one, so both
  // must count as the same handler.
  event.Subscribe(static_cast<EventListener*>(&listener), &EventListener::On);
  EXPECT_FALSE(event.Subscribe(&listener, &EventListener::On));
  event.Unsubscribe(&listener, &EventListener::On);
  EXPECT_EQ(event.CountHandlers(), 0u);
}

TEST(WeakEvent, DoesNotCollectDeadHandlersWithoutBeingRaised) {
  std::string received;
  EventListener lasting(received);
  WeakEvent<int> event;
  event.Subscribe(&lasting, &EventListener::On);
  for (int count = 0; count < 1000; ++count) {
    // Dies at the end of each pass and leaves a dead handler behind. The count stays small, so
    // subscribing itself has to clear them out.
    EventListener brief(received);
    event.Subscribe(&brief, &EventListener::On);
  }
  EXPECT_LT(event.CountHandlers(), 10u);
  event.Raise(1);
  EXPECT_EQ(received, "x1");
}

struct Meddler : Tracked {
  void OnFirst() {
    Received += "1";
    Event->Unsubscribe(this, &Meddler::OnSecond);
    Event->Subscribe(this, &Meddler::OnThird);
    // The size check lets only the first call raise again; without it the recursion would not end.
    if (Received.size() < 2) Event->Raise();
  }
  void OnSecond() { Received += "2"; }
  void OnThird() { Received += "3"; }
  // Destroys the event while it is still calling handlers.
  void OnLast() { Event.reset(); }

  std::unique_ptr<WeakEvent<>> Event = std::make_unique<WeakEvent<>>();
  std::string Received;
};

TEST(WeakEvent, RaiseUsesASnapshotOfTheHandlers) {
  Meddler meddler;
  meddler.Event->Subscribe(&meddler, &Meddler::OnFirst);
  meddler.Event->Subscribe(&meddler, &Meddler::OnSecond);
  meddler.Event->Raise();
  // The outer raise holds OnFirst and OnSecond. OnFirst writes "1" and raises again with OnFirst
  // and OnThird, which add "1" and "3". Back in the outer raise, OnSecond still runs from the
  // snapshot although unsubscribed, and adds "2".
  EXPECT_EQ(meddler.Received, "1132");

  meddler.Event->Subscribe(&meddler, &Meddler::OnLast);
  meddler.Event->Raise();
  EXPECT_EQ(meddler.Event, nullptr);
}

TEST(WeakEvent, WarnsAboutAnonymousAndNullHandlers) {
  // Static so that the lambda needs no capture; set to zero separately because a static keeps its
  // value if the test is repeated in one process.
  static int calls;
  calls = 0;
  std::vector<std::string> warnings;
  Console::SetListeners(
      [&](const ConsoleMessage& message) { warnings.push_back(message.Text.substr(0, message.Text.find('\n'))); }, {});
  WeakEvent<int> event;
  EXPECT_TRUE(event.Subscribe([](int number) { calls += number; }));
  EXPECT_FALSE(event.Subscribe(nullptr));
  event.Raise(3);
  Console::SetListeners({}, {});
  EXPECT_EQ(calls, 3);
  EXPECT_EQ(warnings, (std::vector<std::string>{
                          "[INFO] Stacktrace:", "[WEAK_EVENT] anonymous handler, possible bug after GC.Collect",
                          "[INFO] Stacktrace:", "[WEAK_EVENT] handler is null"}));
}

}  // namespace
}  // namespace Halvik
