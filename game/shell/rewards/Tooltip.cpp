/*
 * Shows and hides a tooltip through a switch and closes it on a press outside its button area.
 * Show and Hide also keep _opened, which lets LateUpdate skip the input check while the tooltip is
 * hidden.
 */
#include "game/shell/rewards/Tooltip.h"

#include "engine/controls/Input.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/shell/items/RebuildRewards.h"

namespace Zemlo {

TYPE(Tooltip, Component) {
  Field("_buttonArea", &Tooltip::_buttonArea);
  Field("_tooltipSwitch", &Tooltip::_tooltipSwitch);
  Handler("Show", &Tooltip::Show);
  Handler("Hide", &Tooltip::Hide);
}
TYPE(SimpleRewardsTooltip, Tooltip) {
  Field("_rewards", &SimpleRewardsTooltip::_rewards).ListOf<ItemSpawner>();
}

void Tooltip::Show() {
  _opened = true;
  _tooltipSwitch->SetState(1);
}

void Tooltip::Hide() {
  _opened = false;
  _tooltipSwitch->SetState(0);
}

void Tooltip::LateUpdate() {
  if (!_opened) return;
  constexpr int RightButton = 2;
  const bool isPressed = Input::IsHeld() || Input::IsHeld(RightButton);
  // Only the first frame of a press gets past this line. The exchange remembers the press, so
  // dragging out of the area with the button held does not close the tooltip.
  if (std::exchange(_wasTouch, isPressed) || !isPressed) return;
  if (!_buttonArea->Rect().ContainsWorldPoint(Input::Position())) Hide();
}

void SimpleRewardsTooltip::Setup(const ItemConfigs& rewards) {
  RebuildRewards(*_rewards, rewards);
}

}  // namespace Zemlo
