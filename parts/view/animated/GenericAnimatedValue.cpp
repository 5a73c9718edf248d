/*
 * Shows a number in a label or text setter and animates it from the displayed value to each new
 * target. SetValue starts a tween whose steps go through Display, and Finish shows the exact
 * target and raises the event. An empty _displayedValue means that nothing has been shown yet, so
 * the next value appears at once. Display is the one place that writes _displayedValue and the
 * text.
 */
#include "parts/view/animated/GenericAnimatedValue.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"

namespace Parts {

using Formatting = GenericAnimatedValue::Formatting;
ENUM(Formatting, None, Custom, Integer, FloatTwoPlaces, FloatThreePlaces);

TYPE(GenericAnimatedValue, Component) {
  Field("_valueLabel", &GenericAnimatedValue::_valueLabel).Optional();
  Field("_valueTextSetter", &GenericAnimatedValue::_valueTextSetter).Unless("_valueLabel");
  Field("_duration", &GenericAnimatedValue::_duration);
  Field("_animationCurve", &GenericAnimatedValue::_animationCurve);
  Field("_invalidateOnDisable", &GenericAnimatedValue::_invalidateOnDisable);
  Field("_formattingType", &GenericAnimatedValue::_formattingType);
  Field("_customFormatType", &GenericAnimatedValue::_customFormatType);
}

void GenericAnimatedValue::SetValue(Decimal value) {
  // Repeating the current target leaves a running animation undisturbed. After an invalidation the
  // same value still passes, because nothing counts as displayed.
  if (_displayedValue && _targetValue == value) return;
  _targetValue = value;
  if (!_displayedValue) {
    Finish();
    return;
  }
  // The old tween would otherwise keep writing _displayedValue, which the new one starts from.
  _valueAnimation.Kill();
  const Easing easing = _animationCurve ? Easing(*_animationCurve) : Easing(Curve::EaseInOut());
  // Each step covers a fraction of the remaining distance, giving a fast start and a soft finish.
  const auto step = [this](float progress) { Display(_displayedValue.value_or(0).Towards(*_targetValue, progress)); };
  // On the way from 0 to 100, a step at 0.5 shows 50, and a step at 0.6 then covers 60% of the
  // remaining 50 and shows 80.
  _valueAnimation = Tween::FromTo(this, 0.f, 1.f, _duration, step).SetEase(easing).OnComplete([this] { Finish(); });
}

void GenericAnimatedValue::ForceSetValue(Decimal value) {
  _valueAnimation.Kill();
  _targetValue = value;
  Display(value);
}

void GenericAnimatedValue::Finish() {
  Display(_targetValue);
  _animationFinishedEvent.Raise();
}

void GenericAnimatedValue::OnDisable() {
  if (!_invalidateOnDisable) return;
  _valueAnimation.Kill();
  // Shows 0 in the chosen format and marks the value as not displayed. The target is kept, so
  // Value still returns it.
  Display(std::nullopt);
}

void GenericAnimatedValue::Display(std::optional<Decimal> value) {
  _displayedValue = value;
  const Decimal shown = value.value_or(0);
  const std::optional<std::string> text = Formatted(shown);
  // Whole numbers are passed as text because a double cannot hold every large integer:
  // 9007199254740993 would turn into 9007199254740992.
  if (_valueTextSetter && (text || shown.IsWhole())) {
    _valueTextSetter->SetText(text.value_or(shown.ToText()));
  } else if (_valueTextSetter) {
    _valueTextSetter->SetText(shown.ToDouble());  // the setter may apply its own number format
  }
  if (_valueLabel) _valueLabel->SetText(text.value_or(shown.ToText()));
}

// Returns nothing when no format is chosen, which leaves the choice of text to Display.
std::optional<std::string> GenericAnimatedValue::Formatted(Decimal value) const {
  switch (_formattingType) {
    case Formatting::None:
      return std::nullopt;
    case Formatting::Custom:
      return value.ToFormat(_customFormatType);
    case Formatting::Integer:
      // Truncating first keeps ToFixed from rounding up: 2.9 gives "2" and -2.9 gives "-2".
      return value.Truncated().ToFixed(0);
    case Formatting::FloatTwoPlaces:
      return value.ToFixed(2);
    case Formatting::FloatThreePlaces:
      return value.ToFixed(3);
  }
  return std::nullopt;
}

}  // namespace Parts
