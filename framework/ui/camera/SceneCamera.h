#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

namespace Halvik {

// Simulates a perspective camera by moving and scaling a flat scene.
class SceneCamera : public Component {
 public:
  float FieldOfView() const { return _fieldOfView; }  // vertical, in degrees
  void SetFieldOfView(float degrees);
  // In world units. Z points towards the scene.
  Vector3 Position() const { return _position; }
  void SetPosition(Vector3 position);

 protected:
  void OnEnable() override { Show(); }
  void OnRectChanged() override { Show(); }
  void OnFieldsChanged() override { Show(); }

 private:
  friend struct SceneCameraType;
  void Show();

  Ref<SceneObject> _scene;
  float _fieldOfView = 60;
  float _distance = 20;
  float _sizeOfUnit = 100;  // canvas units per world unit
  Vector3 _position;
};

}  // namespace Halvik
