#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Animator;
}

namespace Parts {

// Plays the press and the auto mode of the roll button.
class RollButtonAnimator : public Component {
 public:
  void MoveDown();
  void MoveUp();
  void SetAutoMode(bool isAuto);

 private:
  friend struct RollButtonAnimatorType;

  Ref<Animator> _buttonAnimator;
  bool _isButtonUp = true;
};

}  // namespace Parts
