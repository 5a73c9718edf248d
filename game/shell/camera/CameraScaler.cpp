#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/camera/SceneCamera.h"

namespace Zemlo {

// Sets a camera's field of view, once, in proportion to this object's scale on the screen.
class CameraScaler : public Component {
  friend struct CameraScalerType;

  void Awake() override {
    if (_size <= 0 || !_camera) return;
    float scale = 1;
    for (const SceneObject* object = &Host(); object != nullptr; object = object->Parent()) {
      scale *= object->Rect().Scale().X;
    }
    _camera->SetFieldOfView(_size * (_inverse ? 2 - scale : scale));
  }

  float _size = 0;  // degrees at scale 1
  Ref<SceneCamera> _camera;
  bool _inverse = false;
};

TYPE(CameraScaler, Component) {
  Field("_size", &CameraScaler::_size);
  Field("_camera", &CameraScaler::_camera);
  Field("_inverse", &CameraScaler::_inverse);
}

}  // namespace Zemlo
