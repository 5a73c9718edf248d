#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

// Holds icons of a scrolling list at a pin point while this object is at or below that point.
class PinTopIcons : public Component {
  friend struct PinTopIconsType;

  void Update() override {
    if (!_moveTarget || !_pinTarget) return;
    const Vector2 pin = _pinTarget->Rect().WorldPosition();
    if (Host().Rect().WorldPosition().Y <= pin.Y) {
      _moveTarget->Rect().SetWorldPosition(pin);
    } else {
      _moveTarget->Rect().SetAnchoredPosition({});
    }
  }

  Ref<SceneObject> _moveTarget;
  Ref<SceneObject> _pinTarget;
};

TYPE(PinTopIcons, Component) {
  Field("_moveTarget", &PinTopIcons::_moveTarget);
  Field("_pinTarget", &PinTopIcons::_pinTarget);
}

}  // namespace Zemlo
