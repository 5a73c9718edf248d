#pragma once

#include <optional>

#include "engine/animation/Tween.h"
#include "framework/core/WeakEvent.h"

namespace Engine {
class Label;
}

namespace Zemlo::ArithmeticRun::View {

// Counts up or down to a number.
class AnimatedCounter : public Component {
 public:
  std::int64_t Value() const { return _value.value_or(0); }
  // The first value is shown at once.
  void SetValue(std::int64_t value);
  // Shows the value at once, without any event.
  void ForceSetValue(std::int64_t value);
  void SetDuration(float seconds) { _duration = seconds; }
  std::optional<std::int64_t> DisplayedValue() const { return _displayedValue; }

  IWeakObservable<>& AnimationFinishedEvent() { return _animationFinishedEvent; }
  IWeakObservable<>& DisplayedValueUpdatedEvent() { return _displayedValueUpdatedEvent; }

 protected:
  void OnDisable() override;

 private:
  friend struct AnimatedCounterType;

  void Animate();
  void Display(std::optional<std::int64_t> value);

  Ref<Label> _valueLabel;
  float _duration = 0.5f;
  bool _invalidateOnDisable = false;

  std::optional<std::int64_t> _displayedValue;
  std::optional<std::int64_t> _value;
  Tween _tween;
  WeakEvent<> _animationFinishedEvent;
  WeakEvent<> _displayedValueUpdatedEvent;
};

}  // namespace Zemlo::ArithmeticRun::View
