/*
 * Passes one template event on as the same named trigger to a list of animators, skipping empty
 * references so that the others still receive it.
 */
#include "parts/view/animated/SetAnimatorsTrigger.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"

namespace Parts {

TYPE(SetAnimatorsTrigger, Component) {
  Field("_animators", &SetAnimatorsTrigger::_animators);
  Field("_triggerName", &SetAnimatorsTrigger::_triggerName);
  Handler("SetTrigger", &SetAnimatorsTrigger::SetTrigger);
}

void SetAnimatorsTrigger::SetTrigger() {
  for (const Ref<Animator>& animator : _animators) {
    if (animator) animator->SetTrigger(_triggerName);
  }
}

}  // namespace Parts
