#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Animator;
}

namespace Parts {

// Lets one event of a template move several animators.
class SetAnimatorsTrigger : public Component {
 public:
  void SetTrigger();

 private:
  friend struct SetAnimatorsTriggerType;

  std::vector<Ref<Animator>> _animators;
  std::string _triggerName;
};

}  // namespace Parts
