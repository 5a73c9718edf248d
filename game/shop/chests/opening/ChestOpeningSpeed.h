#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/scene/Event.h"

namespace Zemlo {

// Fast-forwards an opening: every clip below `_root` still makes all of its calls, but at once.
class ChestOpeningSpeed : public Component {
 public:
  void SpeedUp();
  // Back to the usual speed. Only the next opening can be sped up again.
  void SlowDown();

 private:
  friend struct ChestOpeningSpeedType;

  void OnDisable() override;

  Ref<SceneObject> _root;
  float _fastSpeed = 100;
  Event<> _onSkip;

  bool _animationFinished = false;
  std::vector<Ref<Animator>> _animators;
};

}  // namespace Zemlo
