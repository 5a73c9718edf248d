#include "engine/base/Console.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {
namespace {

struct EventListener : Tracked {
  explicit EventListener(std::string& heard, char name = 'x') : Heard(heard), Name(name) {}
  void On(int number) { Heard += Name + std::to_string(number); }
  void OnOther() { Heard += Name; }

  std::string& Heard;
  char Name;
};

TEST(WeakEvent, CallsEachLivingHandlerOnceInOrderOfSubscription) {
  std::string heard;
  EventListener a(heard, 'a');
  auto b = std::make_unique<EventListener>(heard, 'b');
  EventListener c(heard, 'c');
  WeakEvent<int> event;
  EXPECT_TRUE(event.Subscribe(&a, &EventListener::On));
  EXPECT_TRUE(event.Subscribe(b.get(), &EventListener::On));
  EXPECT_TRUE(event.Subscribe(&c, &EventListener::On));
  EXPECT_TRUE(event.Subscribe(&a, &EventListener::OnOther));
  EXPECT_FALSE(event.Subscribe(&a, &EventListener::On));
  event.Raise(1);
  EXPECT_EQ(heard, "a1b1c1a");

  heard.clear();
  b.reset();
  event.Unsubscribe(&a, &EventListener::On);
  event.Subscribe(&a, &EventListener::On);
  event.Raise(2);
  EXPECT_EQ(heard, "c2aa2");
  EXPECT_EQ(event.CountHandlers(), 3u);
}

TEST(WeakEvent, KnowsAHandlerAgainWhicheverClassOfItsObjectNamesIt) {
  struct Derived : EventListener {
    using EventListener::EventListener;
  };
  std::string heard;
  Derived listener(heard);
  WeakEvent<int> event;
  event.Subscribe(static_cast<EventListener*>(&listener), &EventListener::On);
  EXPECT_FALSE(event.Subscribe(&listener, &EventListener::On));
  event.Unsubscribe(&listener, &EventListener::On);
  EXPECT_EQ(event.CountHandlers(), 0u);
}

struct Meddler : Tracked {
  void OnFirst() {
    Heard += "1";
    Event->Unsubscribe(this, &Meddler::OnSecond);
    Event->Subscribe(this, &Meddler::OnThird);
    if (Heard.size() < 2) Event->Raise();
  }
  void OnSecond() { Heard += "2"; }
  void OnThird() { Heard += "3"; }
  void OnLast() { Event.reset(); }

  std::unique_ptr<WeakEvent<>> Event = std::make_unique<WeakEvent<>>();
  std::string Heard;
};

TEST(WeakEvent, KeepsTheHandlersThatARaiseStartedWith) {
  Meddler meddler;
  meddler.Event->Subscribe(&meddler, &Meddler::OnFirst);
  meddler.Event->Subscribe(&meddler, &Meddler::OnSecond);
  meddler.Event->Raise();
  EXPECT_EQ(meddler.Heard, "1132");

  meddler.Event->Subscribe(&meddler, &Meddler::OnLast);
  meddler.Event->Raise();
  EXPECT_EQ(meddler.Event, nullptr);
}

TEST(WeakEvent, WarnsOfHandlersThatNobodyCanName) {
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
