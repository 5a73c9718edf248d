#pragma once

#include <optional>

#include "engine/math/Curve.h"

namespace Halvik {

enum class EasingType {
  Linear,
  EaseIn,
  EaseOut,
  EaseInOut,
  ElasticIn,
  ElasticOut,
  ElasticInOut,
  BounceIn,
  BounceOut,
  BounceInOut,
  BackIn,
  BackOut,
  BackInOut,
  SineIn,
  SineOut,
  SineInOut,
  ExponentialIn,
  ExponentialOut,
  ExponentialInOut,
  AnimationCurve,
};

// The easings whose strength a view sets itself: the rate is an exponent, the period of an elastic one, or the factor
// in an exponent. All others are the engine's.
class TweenEasing {
 public:
  TweenEasing() = default;
  static TweenEasing CreateSimple(EasingType method, float timeRate = 1);
  static TweenEasing CreateFromCurve(Curve curve);

  float EasedValue(float timeNormalized) const;

 private:
  friend struct TweenEasingType;

  EasingType _method = EasingType::Linear;
  float _timeRate = 1;
  std::optional<Curve> _curve;
};

}  // namespace Halvik
