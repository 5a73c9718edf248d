/*
 * Forwards the state of the button to its animator; `_isButtonUp` filters out repeated moves, so a
 * trigger is set only on a real change.
 */
#include "parts/dormant/homeroll/button/RollButtonAnimator.h"

#include <utility>

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"

namespace Parts {

TYPE(RollButtonAnimator, Component) {
  Field("_buttonAnimator", &RollButtonAnimator::_buttonAnimator);
}

void RollButtonAnimator::MoveDown() {
  if (!std::exchange(_isButtonUp, false)) return;
  // The opposite trigger may still be waiting, and could otherwise play after this one.
  _buttonAnimator->ResetTrigger("up");
  _buttonAnimator->SetTrigger("down");
}

void RollButtonAnimator::MoveUp() {
  if (std::exchange(_isButtonUp, true)) return;
  _buttonAnimator->ResetTrigger("down");
  _buttonAnimator->SetTrigger("up");
}

void RollButtonAnimator::SetAutoMode(bool isAuto) {
  _buttonAnimator->SetBool("auto", isAuto);
}

}  // namespace Parts
