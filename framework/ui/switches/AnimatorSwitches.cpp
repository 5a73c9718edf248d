/*
 * Passes switch states on to animator parameters. The bool switch remembers each flag it writes
 * and writes them again on enable, while the int switch rewrites its current state. Both do
 * nothing without an animator.
 */
#include "framework/ui/switches/AnimatorSwitches.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"

namespace Halvik {

TYPE(MultiSwitchAnimatorBool, BasicMultiSwitch) {
  Field("_objects", &MultiSwitchAnimatorBool::_objects);
  Field("_animator", &MultiSwitchAnimatorBool::_animator);
  Field("_persistStateAfterDisable", &MultiSwitchAnimatorBool::_persistStateAfterDisable);
}
TYPE(MultiSwitchAnimatorInt, BasicMultiSwitch) {
  Field("_stateName", &MultiSwitchAnimatorInt::_stateName);
  Field("_animator", &MultiSwitchAnimatorInt::_animator);
}

void MultiSwitchAnimatorBool::SetState(int state, bool persistStateAfterDisable) {
  SetStateSafe(state);
  _persistStateAfterDisable = persistStateAfterDisable;
}

void MultiSwitchAnimatorBool::SetObject(const std::string& name, bool value, MultiSwitchAnimationMode) {
  // An empty name lets a state have no flag of its own.
  if (name.empty() || !_animator) return;
  _animator->SetBool(name, value);
  _written[name] = value;
}

void MultiSwitchAnimatorBool::OnEnable() {
  if (!_animator) return;
  for (const auto& [name, value] : _written) _animator->SetBool(name, value);
}
void MultiSwitchAnimatorBool::OnDisable() {
  if (_persistStateAfterDisable) return;
  // State -1 matches no entry, so every named flag is set to false. The reset itself records those
  // values through SetObject, so the record is cleared afterwards.
  SetStateSafe(-1);
  _written.clear();
}

void MultiSwitchAnimatorInt::SetStateInternal(int, int newValue, MultiSwitchAnimationMode) {
  if (!_stateName.empty() && _animator) _animator->SetInt(_stateName, newValue);
}
void MultiSwitchAnimatorInt::OnEnable() {
  // Called directly because SetStateSafe ignores a state that is already current.
  if (State() != -1) SetStateInternal(State(), State(), MultiSwitchAnimationMode::ForceInstant);
}

}  // namespace Halvik
