#pragma once

#include <map>
#include <string>

#include "framework/ui/switches/MultiSwitch.h"

namespace Engine {
class Animator;
}

namespace Halvik {

// Sets the flag of an animator that stands at the place of the state, and clears all others of its list.
class MultiSwitchAnimatorBool : public MultiSwitchWithArray<std::string> {
 public:
  using MultiSwitch::SetState;
  // Without persistence the animator starts anew, without a state, after it was switched off.
  void SetState(int state, bool persistStateAfterDisable);
  bool PersistStateAfterDisable() const { return _persistStateAfterDisable; }

 protected:
  void SetObject(const std::string& name, bool value, MultiSwitchAnimationMode animationMode) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct MultiSwitchAnimatorBoolType;

  Ref<Animator> _animator;
  bool _persistStateAfterDisable = true;
  std::map<std::string, bool> _written;  // an animator that was off has forgotten them
};

// Gives the state itself to a number of an animator.
class MultiSwitchAnimatorInt : public BasicMultiSwitch {
 protected:
  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) override;
  void OnEnable() override;

 private:
  friend struct MultiSwitchAnimatorIntType;

  std::string _stateName;
  Ref<Animator> _animator;
};

}  // namespace Halvik
