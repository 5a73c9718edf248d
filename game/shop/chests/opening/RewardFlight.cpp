#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

// Moves an object along an arc from a starting point to its place in the layout, and to a stage on the way. A clip
// drives `way` from 0 to 1, and `staged` to 1 and back.
class RewardFlight : public Component {
  friend struct RewardFlightType;

  void OnFieldsChanged() override {
    if (!_from || !_object) return;
    const float rise = 4 * _way * (1 - _way) * _height;
    const Vector2 onTheWay = OffsetTo(*_from) * (1 - _way) + Vector2{0, rise};
    const Vector2 stage = _stage ? OffsetTo(*_stage) : Vector2();
    _object->Rect().SetAnchoredPosition(onTheWay * (1 - _staged) + stage * _staged);
  }
  Vector2 OffsetTo(const SceneObject& point) const {
    return Host().Rect().ToLocal(point.Rect().WorldPosition()) - Host().Rect().LocalRect().Center();
  }

  Ref<SceneObject> _object;
  Ref<SceneObject> _from;
  Ref<SceneObject> _stage;
  float _height = 160;
  float _way = 1;
  float _staged = 0;
};

TYPE(RewardFlight, Component) {
  Field("_object", &RewardFlight::_object);
  Field("_from", &RewardFlight::_from);
  Field("_stage", &RewardFlight::_stage).Optional();
  Field("_height", &RewardFlight::_height);
  Field("way", &RewardFlight::_way);
  Field("staged", &RewardFlight::_staged);
}

}  // namespace Zemlo
