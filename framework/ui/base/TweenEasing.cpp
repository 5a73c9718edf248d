#include "framework/ui/base/TweenEasing.h"

#include <cmath>
#include <numbers>

#include "engine/base/Type.h"
#include "engine/math/Easing.h"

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

// From BounceIn to SineInOut.
constexpr Ease EngineEasings[] = {Ease::InBounce,  Ease::OutBounce, Ease::InOutBounce, Ease::InBack,   Ease::OutBack,
                                  Ease::InOutBack, Ease::InSine,    Ease::OutSine,     Ease::InOutSine};

// The second half mirrors the first.
template <class F>
float InAndOut(float t, F in) {
  return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

float EaseOut(float t, float rate) {
  return rate == 0 ? 1 : std::pow(t, 1 / rate);
}

float EaseElasticIn(float t, float period) {
  if (t <= 0 || t >= 1) return t;
  return std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * -M_PI_X2 / period);
}
float EaseElasticOut(float t, float period) {
  if (t <= 0 || t >= 1) return t;
  return std::exp2(-10 * t) * std::sin((t - period / 4) * M_PI_X2 / period) + 1;
}
float EaseElasticInOut(float t, float period) {
  if (t <= 0 || t >= 1) return t;
  if (period == 0) period = 0.45f;
  const float u = 2 * t - 1;
  const float swing = 0.5f * std::sin((u - period / 4) * M_PI_X2 / period);
  return u < 0 ? -std::exp2(10 * u) * swing : std::exp2(-10 * u) * swing + 1;
}

float EaseExponentialIn(float t, float rate) {
  return t <= 0 ? 0 : std::exp2((t - 1) * rate);
}
float EaseExponentialOut(float t, float rate) {
  return t >= 1 ? 1 : 1 - std::exp2(-rate * t);
}
float EaseExponentialInOut(float t, float rate) {
  if (t == 0 || t == 1) return t;
  return InAndOut(t, [rate](float u) { return std::exp2((u - 1) * rate); });
}

}  // namespace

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
  const float rate = _timeRate;
  switch (_method) {
    case EasingType::Linear:
      return t;
    case EasingType::EaseIn:
      return std::pow(t, rate);
    case EasingType::EaseOut:
      return EaseOut(t, rate);
    case EasingType::EaseInOut:
      return InAndOut(t, [rate](float u) { return std::pow(u, rate); });
    case EasingType::ElasticIn:
      return EaseElasticIn(t, rate);
    case EasingType::ElasticOut:
      return EaseElasticOut(t, rate);
    case EasingType::ElasticInOut:
      return EaseElasticInOut(t, rate);
    case EasingType::ExponentialIn:
      return EaseExponentialIn(t, rate);
    case EasingType::ExponentialOut:
      return EaseExponentialOut(t, rate);
    case EasingType::ExponentialInOut:
      return EaseExponentialInOut(t, rate);
    case EasingType::AnimationCurve:
      return _curve ? _curve->At(t) : t;
    default:
      return Easing(EngineEasings[static_cast<int>(_method) - static_cast<int>(EasingType::BounceIn)])(t);
  }
}

}  // namespace Halvik
