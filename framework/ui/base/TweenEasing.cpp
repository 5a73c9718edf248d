/*
 * Maps normalized time, from 0 to 1, to the progress of an animation. EasedValue picks a static
 * function by _method and hands it the time. The meaning of _timeRate depends on the method: it is
 * the exponent of the power curves, the period of the elastic ones and the steepness of the
 * exponential ones, and the other methods ignore it. Elastic results can leave the range 0 to 1.
 */
#include "framework/ui/base/TweenEasing.h"

#include <cmath>
#include <numbers>

#include "engine/base/Type.h"

namespace Halvik {

ENUM(EasingType, Linear, EaseIn, EaseOut, EaseInOut, ElasticIn, ElasticOut, ElasticInOut, BounceIn, BounceOut,
     BounceInOut, BackIn, BackOut, BackInOut, SineIn, SineOut, SineInOut, ExponentialIn, ExponentialOut,
     ExponentialInOut, AnimationCurve);

TYPE(TweenEasing, void) {
  Field("_method", &TweenEasing::_method);
  Field("_timeRate", &TweenEasing::_timeRate);
}

namespace {

constexpr float M_PI_X2 = 2 * std::numbers::pi_v<float>;

// The second half mirrors the first.
template <class F>
float InAndOut(float t, F in) {
  // If `in` squares its argument, 0.25 gives 0.125 and 0.75 gives 0.875. The halves meet at 0.5 as
  // long as in(1) is 1.
  return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

}  // namespace

float TweenEasing::EaseIn(float t, float rate) {
  return std::pow(t, rate);
}
float TweenEasing::EaseOut(float t, float rate) {
  // The inverse of EaseIn: at rate 2, 0.25 becomes 0.5. A rate of 0 has no reciprocal and finishes
  // at once.
  return rate == 0 ? 1 : std::pow(t, 1 / rate);
}
float TweenEasing::EaseInOut(float t, float rate) {
  return InAndOut(t, [rate](float u) { return EaseIn(u, rate); });
}

float TweenEasing::EaseElasticIn(float t, float period) {
  // The formula starts with a swing of up to 2^-10, so the ends are returned directly to be exact.
  if (t <= 0 || t >= 1) return t;
  return std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * -M_PI_X2 / period);
}
float TweenEasing::EaseElasticOut(float t, float period) {
  if (t <= 0 || t >= 1) return t;
  // The shift by a quarter period starts the sine at -1, so the curve starts at 0. With a period
  // of 0.3 it first reaches 1 at 0.075.
  return std::exp2(-10 * t) * std::sin((t - period / 4) * M_PI_X2 / period) + 1;
}
float TweenEasing::EaseElasticInOut(float t, float period) {
  if (t <= 0 || t >= 1) return t;
  // The period is a divisor below, so 0 is replaced.
  if (period == 0) period = 0.45f;
  const float u = 2 * t - 1;
  const float swing = 0.5f * std::sin((u - period / 4) * M_PI_X2 / period);
  // At u = 0 the swing is -0.5, so both halves meet at 0.5. The swing grows up to that point and
  // fades after it.
  return u < 0 ? -std::exp2(10 * u) * swing : std::exp2(-10 * u) * swing + 1;
}

float TweenEasing::EaseBounceIn(float t) {
  return Easing(Ease::InBounce)(t);
}
float TweenEasing::EaseBounceOut(float t) {
  return Easing(Ease::OutBounce)(t);
}
float TweenEasing::EaseBounceInOut(float t) {
  return Easing(Ease::InOutBounce)(t);
}

float TweenEasing::EaseBackIn(float t) {
  return Easing(Ease::InBack)(t);
}
float TweenEasing::EaseBackOut(float t) {
  return Easing(Ease::OutBack)(t);
}
float TweenEasing::EaseBackInOut(float t) {
  return Easing(Ease::InOutBack)(t);
}

float TweenEasing::EaseSineIn(float t) {
  return Easing(Ease::InSine)(t);
}
float TweenEasing::EaseSineOut(float t) {
  return Easing(Ease::OutSine)(t);
}
float TweenEasing::EaseSineInOut(float t) {
  return Easing(Ease::InOutSine)(t);
}

float TweenEasing::EaseExponentialIn(float t, float rate) {
  // At 0 the power is 2^-rate, not 0, so the start is set explicitly.
  return t <= 0 ? 0 : std::exp2((t - 1) * rate);
}
float TweenEasing::EaseExponentialOut(float t, float rate) {
  // Likewise, the formula ends at 1 - 2^-rate, which at rate 10 is about 0.999.
  return t >= 1 ? 1 : 1 - std::exp2(-rate * t);
}
float TweenEasing::EaseExponentialInOut(float t, float rate) {
  if (t == 0 || t == 1) return t;
  return InAndOut(t, [rate](float u) { return std::exp2((u - 1) * rate); });
}

TweenEasing TweenEasing::CreateSimple(EasingType method, float timeRate) {
  TweenEasing easing;
  easing._method = method;
  easing._timeRate = timeRate;
  return easing;
}
TweenEasing TweenEasing::CreateFromCurve(Curve curve) {
  TweenEasing easing = CreateSimple(EasingType::AnimationCurve);
  easing._curve = std::move(curve);
  return easing;
}

float TweenEasing::EasedValue(float timeNormalized) const {
  const float t = timeNormalized;
  switch (_method) {
    case EasingType::Linear:
      return EaseLinear(t);
    case EasingType::EaseIn:
      return EaseIn(t, _timeRate);
    case EasingType::EaseOut:
      return EaseOut(t, _timeRate);
    case EasingType::EaseInOut:
      return EaseInOut(t, _timeRate);
    case EasingType::ElasticIn:
      return EaseElasticIn(t, _timeRate);
    case EasingType::ElasticOut:
      return EaseElasticOut(t, _timeRate);
    case EasingType::ElasticInOut:
      return EaseElasticInOut(t, _timeRate);
    case EasingType::BounceIn:
      return EaseBounceIn(t);
    case EasingType::BounceOut:
      return EaseBounceOut(t);
    case EasingType::BounceInOut:
      return EaseBounceInOut(t);
    case EasingType::BackIn:
      return EaseBackIn(t);
    case EasingType::BackOut:
      return EaseBackOut(t);
    case EasingType::BackInOut:
      return EaseBackInOut(t);
    case EasingType::SineIn:
      return EaseSineIn(t);
    case EasingType::SineOut:
      return EaseSineOut(t);
    case EasingType::SineInOut:
      return EaseSineInOut(t);
    case EasingType::ExponentialIn:
      return EaseExponentialIn(t, _timeRate);
    case EasingType::ExponentialOut:
      return EaseExponentialOut(t, _timeRate);
    case EasingType::ExponentialInOut:
      return EaseExponentialInOut(t, _timeRate);
    case EasingType::AnimationCurve:
      return EaseAnimationCurve(t, _curve);
  }
  // Reached only if _method holds a value that is not an enumerator. The animation then counts as
  // finished.
  return 1;
}

}  // namespace Halvik
