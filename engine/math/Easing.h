#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "engine/math/Curve.h"

namespace Engine {

// How a movement speeds up and slows down between its start (0) and its end (1).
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
  // By its name: "OutBack", "outBack" and "out-back" are the same. None for an unknown one.
  static std::optional<Easing> Parse(std::string_view name);

  // How far a "back" easing swings beyond its ends.
  Easing WithOvershoot(float overshoot) const;
  // The height of an "elastic" easing's swings (1 at least) and their length as a share of the whole.
  Easing WithSwing(float amplitude, float period) const;

  float operator()(float t) const;

 private:
  Ease _ease = Ease::Linear;
  float _overshoot = 1.70158f;
  float _amplitude = 1;
  float _period = 0.3f;
  std::shared_ptr<const Curve> _curve;
};

}  // namespace Engine
