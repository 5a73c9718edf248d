/*
 * Decides when a pan is worked out again and whether it jumps or glides; _isInstant keeps a
 * requested jump until the next Move uses it up.
 */
#include "game/battle/scene/camera/CameraMovement.h"

namespace Zemlo {

TYPE(CameraMovement, BattleLineCollectable) {
  Handler("OnLocationLoaded", &CameraMovement::OnLocationLoaded);
}

void CameraMovement::SetupLine(const BattlePtr&, std::int32_t, bool init) {
  if (init) _isInstant = true;  // waits for the location
  Refresh();
}

void CameraMovement::OnLocationLoaded(Ref<Location> location) {
  _location = std::move(location);
  ClearCache();
  Refresh();
}

void CameraMovement::OnDisable() {
  _tween.Kill();
  BattleLineCollectable::OnDisable();
}

void CameraMovement::Move(SceneObject& target, float x, float seconds) {
  // A refresh with the same destination lets the running tween continue instead of starting its
  // duration anew, unless a jump is pending.
  if (!_isInstant && _tween.IsPlaying() && x == _destination) return;
  _tween.Kill();
  _destination = x;
  if (std::exchange(_isInstant, false)) {
    target.Rect().SetAnchoredPosition({x, target.Rect().AnchoredPosition().Y});
  } else {
    _tween = Tween::PositionX(target, x, seconds);
  }
}

}  // namespace Zemlo
