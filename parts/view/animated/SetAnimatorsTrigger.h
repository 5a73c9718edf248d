#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Animator;
}

namespace Parts {

// Sets a trigger on several animators from one template event.
class SetAnimatorsTrigger : public Component {
 public:
  void SetTrigger();

 private:
  friend struct SetAnimatorsTriggerType;

  std::vector<Ref<Animator>> _animators;
  std::string _triggerName;
};

}  // namespace Parts
