#include "engine/scene/SceneObject.h"

namespace Zemlo {

// Moves an object along an arc from a starting point to its place in the layout. A clip drives `way` from 0 to 1.
class RewardFlight : public Component {
  friend struct RewardFlightType;

  void OnFieldsChanged() override {
    if (!_from || !_object) return;
    const Vector2 start = Host().Rect().ToLocal(_from->Rect().WorldPosition()) - Host().Rect().LocalRect().Center();
    const float rise = 4 * _way * (1 - _way) * _height;
    _object->Rect().SetAnchoredPosition(start * (1 - _way) + Vector2{0, rise});
  }

  Ref<SceneObject> _object;
  Ref<SceneObject> _from;
  float _height = 160;
  float _way = 1;
};

TYPE(RewardFlight, Component) {
  Field("_object", &RewardFlight::_object);
  Field("_from", &RewardFlight::_from);
  Field("_height", &RewardFlight::_height);
  Field("way", &RewardFlight::_way);
}

}  // namespace Zemlo
