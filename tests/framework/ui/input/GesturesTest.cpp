/*
 * Tests gestures and timed actions by sending simulated input and comparing the order of what was
 * raised. Listen attaches to a component's events by name and writes to the shared Trace, as does
 * the replaced link opener. Time passes through Wait, so the delays are checked from both sides.
 */
#include "engine/app/SystemLinks.h"
#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/input/LinkOpener.h"
#include "framework/ui/input/SwipeDetector.h"
#include "framework/ui/widgets/TimedActions.h"
#include "tests/engine/controls/ControlTest.h"

namespace Halvik {
namespace {

class GesturesTest : public ControlTest {
 protected:
  // Records the name of each event when it is raised.
  template <class T>
  void Listen(T& component, std::initializer_list<const char*> events) {
    for (const char* name : events) {
      // The event is found by name through the type's reflection data and treated as one without
      // arguments. The result is used directly, so a name has to be registered on the type.
      auto& event = static_cast<Event<>&>(Type::Of<T>().FindEvent(name)->In(static_cast<void*>(&component)));
      event.Add(&component, [this, name] { Trace += std::string(name) + " "; });
    }
  }
};

TEST_F(GesturesTest, DetectsSwipesInFourDirections) {
  auto& swipes = AddBox("box", *Root, {0, 0, 400, 800}, Colors::White).Host().AddComponent<SwipeDetector>();
  Listen(swipes, {"_onSwipeRight", "_onSwipeLeft", "_onSwipeTop", "_onSwipeBottom"});
  // Four movements go 90 along one axis and stray 20 along the other, which is tolerated. The
  // short diagonal of 12 by 12 must raise nothing.
  for (const Vector2 way : {Vector2{90, 20}, {-90, 20}, {20, 90}, {20, -90}, {12, 12}}) {
    Swipe({200, 400}, Vector2{200, 400} + way, 8);
  }
  EXPECT_EQ(Trace, "_onSwipeRight _onSwipeLeft _onSwipeTop _onSwipeBottom ");
}

TEST_F(GesturesTest, ALongPressAndADelayedCloseFireAfterTheirDelay) {
  auto& hold = AddBox("box", *Root, {0, 0, 400, 800}, Colors::White).Host().AddComponent<ExecuteWhenHolding>();
  Listen(hold, {"_onExecute"});
  Down({10, 10});
  // Letting go after 0.9 seconds must cancel the press for good, so the time after it doesn't
  // count towards the delay.
  Wait(0.9);
  Up({10, 10});
  Wait(0.5);
  EXPECT_EQ(Trace, "");
  Down({10, 10});
  Wait(1.1);
  EXPECT_EQ(Trace, "_onExecute ");
  Up({10, 10});
  Down({10, 10});
  // Disabling the component must drop a press in progress, as the pointer is never released here.
  hold.SetEnabled(false);
  Wait(1.1);
  EXPECT_EQ(Trace, "_onExecute ") << "disabled during the press";

  auto& close = SceneObject::Create("closing", Root, false).AddComponent<CloseWithDelay>();
  Set(close, "_delaySeconds", "0.5");
  // The second round shows that the delay starts afresh with each activation.
  for (int round = 0; round < 2; ++round) {
    close.Host().SetActive(true);
    Wait(0.4);
    EXPECT_TRUE(close.Host().IsActive());
    Wait(0.2);
    EXPECT_FALSE(close.Host().IsActive());
  }
}

// Accepts the shop scheme and keeps the last link it was given.
class ShopLinks : public LinkHandler {
 public:
  bool CanHandle(const std::string& url) const override { return url.starts_with("shop:"); }
  void Handle(const std::string& url) override { Handled = url; }
  std::string Handled;
};
TYPE(ShopLinks, LinkHandler) {}

TEST_F(GesturesTest, LinksGoToAHandlerOrToTheSystemIfAllowed) {
  SystemLinks::SetOpener([this](const std::string& url) { Trace += url + " "; });
  auto& label = Add("text", *Root, {0, 0, 400, 100}).AddComponent<Label>();
  auto& opener = label.Host().AddComponent<LinkOpener>();
  auto& shop = SceneObject::Create("shop", Root).AddComponent<ShopLinks>();
  Refer(opener, "_linkHandlers", shop);
  // Web and mail links go to the system, whatever the case of the scheme. The file and script
  // links must be dropped, and the shop link goes to its handler and not to the opener.
  for (const char* url : {"https://example.org/a", "file:///etc/passwd", "javascript:x", "MAILTO:a@b.c", "shop:gems"}) {
    label.SetText("<link=\"" + std::string(url) + "\">MMMMMMMM</link>");
    Tap({40, 50});
  }
  EXPECT_EQ(Trace, "https://example.org/a MAILTO:a@b.c ");
  EXPECT_EQ(shop.Handled, "shop:gems");
  // The opener captured this fixture, so it must not outlive the test.
  SystemLinks::SetOpener({});
}

}  // namespace
}  // namespace Halvik
