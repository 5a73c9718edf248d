#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Animator;
}

namespace Halvik {

// Starts an animation at a random time, so that copies of an object do not move in sync.
class AnimatorRandomizer : public Component {
 public:
  void Randomize();

 protected:
  void OnEnable() override { Randomize(); }

 private:
  friend struct AnimatorRandomizerType;

  Ref<Animator> _animator;  // defaults to the one on this object
  float _randomTimeSeconds = 10;
};

}  // namespace Halvik
