/*
 * Animates a label between whole numbers. _value is the target and _displayedValue is what the
 * label shows, and the two differ while the tween runs.
 */
#include "minigames/arithmetic_run/view/AnimatedCounter.h"

#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"

namespace Zemlo::ArithmeticRun::View {

TYPE(AnimatedCounter, Component) {
  Field("_valueLabel", &AnimatedCounter::_valueLabel).Optional();
  Field("_duration", &AnimatedCounter::_duration);
  Field("_invalidateOnDisable", &AnimatedCounter::_invalidateOnDisable);
}

void AnimatedCounter::SetValue(std::int64_t value) {
  if (_value == value) return;
  _value = value;
  // Counting needs a number to start from. A repeated change starts from the number now on
  // display, not from the old target.
  if (_displayedValue) {
    Animate();
    return;
  }
  Display(value);
  _animationFinishedEvent.Raise();
}

void AnimatedCounter::ForceSetValue(std::int64_t value) {
  // A tween left running would overwrite the forced value.
  _tween.Kill();
  _value = value;
  Display(value);
}

void AnimatedCounter::Animate() {
  _tween.Kill();
  _tween = Tween::FromTo(this, *_displayedValue, *_value, _duration,
                         [this](std::int64_t value) {
                           // Several frames can yield the same whole number, which must not raise
                           // the event again.
                           if (_displayedValue == value) return;
                           Display(value);
                           _displayedValueUpdatedEvent.Raise();
                         })
               .SetEase(Curve::EaseInOut())
               .OnComplete([this] { _animationFinishedEvent.Raise(); });
}

void AnimatedCounter::Display(std::optional<std::int64_t> value) {
  _displayedValue = value;
  if (_valueLabel) _valueLabel->SetText(std::to_string(value.value_or(0)));
}

void AnimatedCounter::OnDisable() {
  if (!_invalidateOnDisable) return;
  _tween.Kill();
  _value.reset();
  // The label shows 0, but the next SetValue appears without counting.
  Display(std::nullopt);
}

}  // namespace Zemlo::ArithmeticRun::View
