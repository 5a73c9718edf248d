/*
 * Ties a tooltip to a control's rectangle and taps on either side of its edge, reading whether it
 * is open from the switch that the tooltip drives.
 */
#include "framework/ui/switches/MultiSwitchSceneObjectActive.h"
#include "game/shell/rewards/Tooltip.h"
#include "tests/framework/ui/ViewTest.h"

namespace Zemlo {
namespace {

class ControlTooltipTest : public ViewTest {};

TEST_F(ControlTooltipTest, StaysOpenUntilAPressOutsideItsControl) {
  auto& shown = Add<MultiSwitchSceneObjectActive>("shown");
  SceneObject& control = SceneObject::Create("control", Root);
  control.Rect().SetSizeDelta({100, 100});
  control.Rect().SetWorldPosition({200, 400});
  // The object starts inactive so that both references are set before the tooltip wakes.
  SceneObject& object = SceneObject::Create("tooltip", Root, false);
  auto& tooltip = object.AddComponent<Tooltip>();
  Refer(tooltip, "_tooltipSwitch", shown);
  Refer(tooltip, "_buttonArea", control);
  object.SetActive(true);
  EXPECT_EQ(shown.State(), 0);

  tooltip.Show();
  Tap({210, 390});
  EXPECT_EQ(shown.State(), 1);
  Tap({300, 390});
  EXPECT_EQ(shown.State(), 0);
}

}  // namespace
}  // namespace Zemlo
