#include "game/battle/scene/camera/CameraMovementSettings.h"
#include "game/battle/scene/location/Location.h"

namespace Zemlo {

// Reports how far the camera has followed the match, so that the light on the dice moves along.
class BattleCamera : public Component {
  friend struct BattleCameraType;

  void OnLocationLoaded(Ref<Location> location) {
    const CameraMovementSettings* settings = location ? location->CameraSettings() : nullptr;
    _followTarget = settings != nullptr ? settings->MoveTarget() : nullptr;
  }

  void LateUpdate() override {
    if (!_followTarget) return;
    const float position = -_scrollMultiplier * _followTarget->Rect().AnchoredPosition().X;
    if (std::exchange(_position, position) != position) _onCameraMove.Invoke(position);
  }

  float _scrollMultiplier = 1;
  Event<float> _onCameraMove;

  Ref<SceneObject> _followTarget;
  float _position = 0;
};

TYPE(BattleCamera, Component) {
  Field("_scrollMultiplier", &BattleCamera::_scrollMultiplier);
  Event("_onCameraMove", &BattleCamera::_onCameraMove);
  Handler("OnLocationLoaded", &BattleCamera::OnLocationLoaded);
}

}  // namespace Zemlo
