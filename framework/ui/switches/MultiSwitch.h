#pragma once

#include <cstdint>
#include <type_traits>
#include <vector>

#include "engine/scene/Component.h"

namespace Halvik {

enum class MultiSwitchAnimationMode { Default, ForceInstant };

// Puts part of a view into one of the states 0, 1, 2... defined by its template; -1 means no state. The view only sets
// the number:
//
//   _tabSwitch->SetState(Tab::Ranking);     _soundSwitch->SetState(isMuted);
//
// At most ten changes per frame are accepted, to guard against loops.
class MultiSwitch : public Component {
 public:
  static constexpr int MAX_UPDATE_PER_FRAME = 10;

  virtual int State() const = 0;

  template <class T>
    requires(std::is_integral_v<T> || std::is_enum_v<T>)
  void SetState(T value, MultiSwitchAnimationMode animationMode = MultiSwitchAnimationMode::Default) {
    SetStateSafe(static_cast<int>(value), animationMode);
  }
  void SetStateSafe(int value, MultiSwitchAnimationMode animationMode = MultiSwitchAnimationMode::Default);

 protected:
  // Applies a state, bypassing the per-frame limit.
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

// A switch that stores its state. The template's default state applies unless a state was set before Awake.
class BasicMultiSwitch : public MultiSwitch {
 public:
  int State() const override { return _state; }

 protected:
  explicit BasicMultiSwitch(int state = -1) : _state(state) {}

  void Awake() override;
  void ChangeState(int value, MultiSwitchAnimationMode animationMode) override;

  // State() already returns the new value.
  virtual void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) = 0;

 private:
  friend struct BasicMultiSwitchType;

  int _defaultValueOnAwake = -1;
  int _state;
};

// A switch with one entry per state. It turns all other entries off, then turns the new one on. Null entries are
// skipped.
template <class T>
class MultiSwitchWithArray : public BasicMultiSwitch {
 protected:
  virtual void SetObject(const T& object, bool value, MultiSwitchAnimationMode animationMode) = 0;
  // If true, nothing is done when both states refer to the same object.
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
