/*
 * Places a follower once per enabling, and moves the light and the shadows of the dice with the
 * camera.
 */
#include "game/battle/roll/dice/DicesPlacing.h"

#include <cmath>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

TYPE(DicesFollower, Component) {
  Field("_targetTransform", &DicesFollower::_targetTransform);
}
TYPE(DicesLightBehaviour, Component) {
  Field("_multiplier", &DicesLightBehaviour::_multiplier);
  Field("_dicesShadows", &DicesLightBehaviour::_dicesShadows);
  Handler("OnCameraMove", &DicesLightBehaviour::OnCameraMove);
}

void DicesFollower::OnEnable() {
  Host().Rect().SetLocalPosition(_targetTransform->Rect().LocalPosition());
}

void DicesLightBehaviour::OnCameraMove(float value) {
  RectTransform& light = Host().Rect();
  // Adding just the change keeps the rotation that the light started with: after any moves it is
  // turned by -value * _multiplier from there.
  light.SetRotation(light.Rotation() + (_currentValue - value) * _multiplier);
  // With a multiplier of 2, a value of 0.3 gives round(-1.2) / 2 = -0.5.
  const float offset =
      std::round(-value * _multiplier * 2) / 2;  // in visible steps, since each one redraws the shadows
  for (const Ref<SceneObject>& shadow : _dicesShadows) {
    if (shadow) shadow->Rect().SetLocalPosition({offset, 0});
  }
  _currentValue = value;
}

}  // namespace Zemlo
