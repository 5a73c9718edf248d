/*
 * Polls the input in each frame and raises OnTouch or OnRelease only when the touching state
 * changes.
 */
#include "game/battle/crit/kick/BattleKickInputArea.h"

#include "engine/controls/Input.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/panels/GamePanelBase.h"

namespace Zemlo {

TYPE(BattleKickInputArea, Component) {}

bool BattleKickInputArea::IsPointerInArea() const {
  return Host().Rect().ContainsWorldPoint(_lastPointerPosition);
}

void BattleKickInputArea::Update() {
  const auto* panel = Host().GetComponentInParent<GamePanelBase>();
  const bool isHeld = Input::IsHeld() && (panel == nullptr || panel->TakesInput());
  // Kept after the finger goes up, so that IsPointerInArea can still tell whether it was lifted
  // inside the area.
  if (isHeld) _lastPointerPosition = Input::Position();
  const bool isTouching = isHeld && IsPointerInArea();
  if (isTouching == std::exchange(_isTouching, isTouching)) return;
  (isTouching ? OnTouch : OnRelease).Invoke();
}

}  // namespace Zemlo
