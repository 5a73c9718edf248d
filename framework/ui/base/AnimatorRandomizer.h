#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Animator;
}

namespace Halvik {

// Starts an animation somewhere on its way, so that copies of one object do not move in step.
class AnimatorRandomizer : public Component {
 public:
  void Randomize();

 protected:
  void OnEnable() override { Randomize(); }

 private:
  friend struct AnimatorRandomizerType;

  Ref<Animator> _animator;  // none: that of its own object
  float _randomTimeSeconds = 10;
};

}  // namespace Halvik
