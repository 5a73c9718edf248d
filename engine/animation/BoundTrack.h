#pragma once

#include <vector>

#include "engine/animation/AnimatedProperty.h"

namespace Engine {

struct AnimationKey;
struct AnimationTrack;

// A clip track bound to the scene property that it animates.
class BoundTrack {
 public:
  // Throws if the object or field does not exist, or if the keys do not match the field's type.
  BoundTrack(SceneObject& top, const AnimationTrack& track);

  bool IsGone() const { return _property.IsGone(); }
  // Called when the clip starts. Captures the current value as the start of a cross-fade.
  void Begin();
  // Applies the track's value at the given time. A `weight` below 1 blends it with the captured value.
  void Show(float second, float weight);

 private:
  const AnimationTrack& _track;
  AnimatedProperty _property;
  std::vector<Numbers> _values;  // one per key
  Numbers _before{};
  const AnimationKey* _shownText = nullptr;
};

}  // namespace Engine
