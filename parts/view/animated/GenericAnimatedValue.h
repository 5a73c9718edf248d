#pragma once

#include <optional>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"
#include "parts/view/animated/Decimal.h"

namespace Engine {
class Label;
}
namespace Halvik {
class TextSetter;
}

namespace Parts {

// A number that animates to each new value.
class GenericAnimatedValue : public Component {
 public:
  enum class Formatting { None, Custom, Integer, FloatTwoPlaces, FloatThreePlaces };

  // The first value is shown without animation.
  void SetValue(Decimal value);
  void ForceSetValue(Decimal value);  // no animation and no event

  Decimal Value() const { return _targetValue.value_or(0); }  // the target value
  const std::optional<Decimal>& DisplayedValue() const { return _displayedValue; }
  IWeakObservable<>& AnimationFinishedEvent() { return _animationFinishedEvent; }

 protected:
  void OnDisable() override;

 private:
  friend struct GenericAnimatedValueType;

  void Display(std::optional<Decimal> value);
  std::optional<std::string> Formatted(Decimal value) const;
  void Finish();

  Ref<Label> _valueLabel;
  Ref<TextSetter> _valueTextSetter;
  float _duration = 0.5f;
  std::optional<Ease> _animationCurve;  // defaults to ease-in-out
  bool _invalidateOnDisable = false;    // skip the animation for the first value after re-enabling
  Formatting _formattingType = Formatting::None;
  std::string _customFormatType = "F2";

  std::optional<Decimal> _displayedValue;
  std::optional<Decimal> _targetValue;
  Tween _valueAnimation;
  WeakEvent<> _animationFinishedEvent;
};

}  // namespace Parts
