#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "engine/math/Curve.h"

namespace Engine {

// Standard easing functions, which map progress from 0 to 1.
enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce,
};

class Easing {
 public:
  Easing(Ease ease = Ease::Linear) : _ease(ease) {}
  Easing(Curve curve) : _curve(std::make_shared<const Curve>(std::move(curve))) {}
  // Parses a name; "OutBack", "outBack" and "out-back" are equivalent. Returns nullopt if it is unknown.
  static std::optional<Easing> Parse(std::string_view name);

  // Sets the overshoot of a "back" easing.
  Easing WithOvershoot(float overshoot) const;

  float operator()(float t) const;

 private:
  Ease _ease = Ease::Linear;
  float _overshoot = 1.70158f;
  std::shared_ptr<const Curve> _curve;
};

}  // namespace Engine
