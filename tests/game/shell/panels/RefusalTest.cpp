/*
 * Taps points in a scene with one small and one large button and compares where the refusal shows
 * up. Buttons must be added before the tap that is meant to hit them.
 */
#include "engine/controls/Button.h"
#include "engine/ui/graphic/Image.h"
#include "game/shell/overlays/Refusal.h"
#include "tests/framework/ui/ViewTest.h"

namespace Zemlo {
namespace {

class RefusalTest : public ViewTest {
 protected:
  // Returns where the refusal of a tap there appears.
  Vector2 Refuse(Vector2 tap) {
    Tap(tap);
    return FindRefusalPosition();
  }
  void AddButton(Vector2 center, Vector2 size) {
    SceneObject& object = SceneObject::Create("button", Root);
    object.Rect().SetSizeDelta(size);
    object.Rect().SetWorldPosition(center);
    object.AddComponent<Image>();
    object.AddComponent<Button>();
  }
};

TEST_F(RefusalTest, PointsAtTheUpperEdgeOfTheTappedControl) {
  AddButton({200, 600}, {300, 300});
  AddButton({200, 200}, {120, 40});
  // The button is 40 high around y = 200, so its upper edge is at 200 + 40 / 2 = 220. The x is the
  // button's centre, not the tapped 150.
  EXPECT_EQ(Refuse({150, 190}), Vector2(200, 220));
  EXPECT_EQ(Refuse({100, 650}), Vector2(100, 650)) << "a card is too large";
  EXPECT_EQ(Refuse({20, 100}), Vector2(20, 100)) << "nothing was tapped";
}

}  // namespace
}  // namespace Zemlo
