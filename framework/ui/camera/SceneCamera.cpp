/*
 * Turns the camera's field of view and position into a scale and an offset for the scene,
 * recomputed by Show whenever either value changes.
 */
#include "framework/ui/camera/SceneCamera.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

TYPE(SceneCamera, Component) {
  Field("_scene", &SceneCamera::_scene);
  Field("_fieldOfView", &SceneCamera::_fieldOfView);
  Field("_distance", &SceneCamera::_distance);
  Field("_sizeOfUnit", &SceneCamera::_sizeOfUnit);
  Field("_position", &SceneCamera::_position);
}

void SceneCamera::SetFieldOfView(float degrees) {
  if (degrees == _fieldOfView) return;
  _fieldOfView = degrees;
  Show();
}
void SceneCamera::SetPosition(Vector3 position) {
  if (position == _position) return;
  _position = position;
  Show();
}

void SceneCamera::Show() {
  if (!_scene) return;
  constexpr float Nearest = 0.1f;
  // Keeps the divisor below positive when the camera reaches or passes the scene.
  const float distance = std::max(_distance - _position.Z, Nearest);
  const float seen = 2 * distance * std::tan(_fieldOfView / 2 * std::numbers::pi_v<float> / 180) * _sizeOfUnit;
  const float scale = Host().Rect().Height() / seen;
  _scene->Rect().SetScale(scale);
  // The offset is multiplied by the scale too: at scale 0.5, moving 2 units right shifts the scene
  // 100 left.
  _scene->Rect().SetAnchoredPosition(-_position.Flat() * _sizeOfUnit * scale);
}

}  // namespace Halvik
