/*
 * Bundles the choice of an easing method with its rate and its curve, so that a tween can store
 * all three as one value. Callers build one through the factory functions and then map normalized
 * time with EasedValue. The static functions need no object and can be called directly with a time
 * and, where one applies, a rate or period.
 */
#pragma once

#include "engine/math/Easing.h"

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

// Easing functions with an adjustable rate: an exponent, an elastic period or an exponential factor. The others
// delegate to the engine.
class TweenEasing {
 public:
  TweenEasing() = default;
  // Leaving out the rate gives 1, the same as a default object.
  static TweenEasing CreateSimple(EasingType method, float timeRate = 1);
  static TweenEasing CreateFromCurve(Curve curve);

  float EasedValue(float timeNormalized) const;

  static float EaseLinear(float t) { return t; }
  static float EaseIn(float t, float rate);
  static float EaseOut(float t, float rate);
  static float EaseInOut(float t, float rate);
  static float EaseElasticIn(float t, float period);
  static float EaseElasticOut(float t, float period);
  static float EaseElasticInOut(float t, float period);
  static float EaseBounceIn(float t);
  static float EaseBounceOut(float t);
  static float EaseBounceInOut(float t);
  static float EaseBackIn(float t);
  static float EaseBackOut(float t);
  static float EaseBackInOut(float t);
  static float EaseSineIn(float t);
  static float EaseSineOut(float t);
  static float EaseSineInOut(float t);
  static float EaseExponentialIn(float t, float rate);
  static float EaseExponentialOut(float t, float rate);
  static float EaseExponentialInOut(float t, float rate);
  // The curve is simply called with t, and its result is returned unclamped.
  static float EaseAnimationCurve(float t, const Easing& curve) { return curve(t); }

 private:
  friend struct TweenEasingType;

  // These defaults make an unconfigured object linear.
  EasingType _method = EasingType::Linear;
  float _timeRate = 1;
  Easing _curve;
};

}  // namespace Halvik
