#pragma once

#include <map>
#include <string>

#include "framework/ui/switches/MultiSwitch.h"

namespace Engine {
class Animator;
}

namespace Halvik {

// Sets the animator flag at the state's index and clears the others in the list.
class MultiSwitchAnimatorBool : public MultiSwitchWithArray<std::string> {
 public:
  using MultiSwitch::SetState;
  // Without persistence, the state is reset when the object is deactivated.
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
  std::map<std::string, bool> _written;  // reapplied on enable, since the animator resets
};

// Writes the state to an integer parameter of an animator.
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
