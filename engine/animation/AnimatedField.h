#pragma once

#include <vector>

#include "engine/animation/AnimatedPlace.h"

namespace Engine {

struct AnimationKey;
struct AnimationTrack;

// A track of a clip, tied to the place in the scene that it writes.
class AnimatedField {
 public:
  // Throws when there is no such object or field, or when its keys do not fit.
  AnimatedField(SceneObject& top, const AnimationTrack& track);

  bool IsGone() const { return _place.IsGone(); }
  // The clip begins: what is there now is where a fade starts.
  void Begin();
  // As it is at a second of the clip; `weight` of 1 is all of it.
  void Show(float second, float weight);

 private:
  const AnimationTrack& _track;
  AnimatedPlace _place;
  std::vector<Numbers> _values;  // of the keys
  Numbers _before{};
  const AnimationKey* _shownText = nullptr;
};

}  // namespace Engine
