#pragma once

#include <cstdint>
#include <type_traits>
#include <vector>

#include "engine/scene/Component.h"

namespace Halvik {

enum class MultiSwitchAnimationMode { Default, ForceInstant };

// Shows a part of a view in one of several states: 0, 1, 2 ... as its template lists them; -1 is none of them. What the
// states mean is known to the view alone, which only ever sets the number:
//
//   _tabSwitch->SetState(Tab::Ranking);     _soundSwitch->SetState(isMuted);
//
// Ten changes in one frame are accepted; whoever wants more runs in a circle.
class MultiSwitch : public Component {
 public:
  static constexpr int MAX_UPDATE_PER_FRAME = 10;

  virtual int State() const = 0;

  template <class T>
  requires(std::is_integral_v<T> || std::is_enum_v<T>) void SetState(
      T value, MultiSwitchAnimationMode animationMode = MultiSwitchAnimationMode::Default) {
    SetStateSafe(static_cast<int>(value), animationMode);
  }
  void SetStateSafe(int value, MultiSwitchAnimationMode animationMode = MultiSwitchAnimationMode::Default);

 protected:
  // Shows a state without counting.
  virtual void ChangeState(int value, MultiSwitchAnimationMode animationMode) = 0;

 private:
  friend struct MultiSwitchType;
  void Choose(int value) { SetStateSafe(value); }
  void SetOn(bool isOn) { SetState(isOn); }
  void DEBUG_IncrementState() { Step(1); }
  void DEBUG_DecrementState() { Step(-1); }
  void Step(int by);

  std::int32_t _changeFrame = -1;
  int _changesInFrame = 0;
};

// For switches that a template may leave out.
template <class T>
void SetStateSafe(const Ref<MultiSwitch>& target, T value) {
  if (target) target->SetState(value);
}

// A switch with a state of its own. Its template may name the first one; a state set before it woke goes before that.
class BasicMultiSwitch : public MultiSwitch {
 public:
  int State() const override { return _state; }

 protected:
  explicit BasicMultiSwitch(int state = -1) : _state(state) {}

  void Awake() override;
  void ChangeState(int value, MultiSwitchAnimationMode animationMode) override;

  // The state is the new one already.
  virtual void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) = 0;

 private:
  friend struct BasicMultiSwitchType;

  int _defaultValueOnAwake = -1;
  int _state;
};

// A switch with one entry for each state: tells all others that they are off, then the new one that it is on. Entries
// that refer to nothing are left out.
template <class T>
class MultiSwitchWithArray : public BasicMultiSwitch {
 protected:
  virtual void SetObject(const T& object, bool value, MultiSwitchAnimationMode animationMode) = 0;
  // For an object that stands for both states.
  virtual bool SkipSetWhenSwitchingToSameObject() const { return false; }

  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) override {
    if (oldValue == newValue) return;
    if (SkipSetWhenSwitchingToSameObject() && Has(oldValue) && Has(newValue) && At(oldValue) == At(newValue)) return;
    for (int index = 0; index < static_cast<int>(_objects.size()); ++index) {
      if (index != newValue && Has(index)) SetObject(At(index), false, animationMode);
    }
    if (Has(newValue)) SetObject(At(newValue), true, animationMode);
  }

  std::vector<T> _objects;

 private:
  const T& At(int index) const { return _objects[static_cast<std::size_t>(index)]; }
  bool Has(int index) const {
    if (index < 0 || index >= static_cast<int>(_objects.size())) return false;
    if constexpr (requires(const T& object) { object.Get(); }) return static_cast<bool>(At(index));
    return true;
  }
};

}  // namespace Halvik
