#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

namespace Parts {

// Looks at a flat scene from some way off: its object shows the scene, moved and scaled as the camera sees it.
class SceneCamera : public Component {
 public:
  float FieldOfView() const { return _fieldOfView; }  // degrees, from the lower to the upper edge of the screen
  void SetFieldOfView(float degrees);
  // In units of the world; the scene lies in the distance on the third axis.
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
  float _sizeOfUnit = 100;  // in units of the scene's rectangles
  Vector3 _position;
};

}  // namespace Parts
