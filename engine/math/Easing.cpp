/*
 * Evaluates easing functions and looks them up by name. Both directions rest on the order of the
 * enum: after Linear, each family takes three consecutive values, "in", "out" and "inOut", so a
 * family and a direction are added together in Parse and taken apart again in the call operator.
 * Only the "in" formulas are written out, and the other two forms are derived from them. An easing
 * that holds a curve bypasses all of this.
 */
#include "engine/math/Easing.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>
#include <utility>

#include "engine/base/Enum.h"

namespace Engine {

ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
     OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
     InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce);

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

// Each entry holds the first of a family's three values, to which Parse adds 0, 1 or 2.
constexpr std::pair<std::string_view, Ease> Families[] = {
    {"sine", Ease::InSine},       {"quad", Ease::InQuad},     {"cubic", Ease::InCubic}, {"quart", Ease::InQuart},
    {"quint", Ease::InQuint},     {"expo", Ease::InExpo},     {"circ", Ease::InCirc},   {"back", Ease::InBack},
    {"elastic", Ease::InElastic}, {"bounce", Ease::InBounce},
};

// Each family is defined by its "in" form. "out" reverses it, and "inOut" joins half of each.
enum class Direction { In, Out, InOut };

float Bounce(float t) {
  // Four arcs of decreasing height, evaluated in reverse for the "in" form.
  t = 1 - t;
  constexpr float Width = 2.75f;
  // This makes the first arc reach exactly 1 at 1 / Width. The later arcs also start at 1: at 1 /
  // Width the second one gives 0.5² + 0.75 = 1.
  constexpr float Steepness = Width * Width;
  float height = 0;
  float middle = 0;
  if (t >= 2.5f / Width) {
    middle = 2.625f / Width, height = 0.984375f;
  } else if (t >= 2 / Width) {
    middle = 2.25f / Width, height = 0.9375f;
  } else if (t >= 1 / Width) {
    middle = 1.5f / Width, height = 0.75f;
  }
  return 1 - (Steepness * (t - middle) * (t - middle) + height);
}

// The phase is chosen so that the first swing overshoots for both the "in" and "out" forms.
float Elastic(float t, float period, bool isArriving) {
  // A quarter period puts the sine at its peak when t is 1, so the result there is exactly 1 in
  // both cases.
  const float shift = period / 4;
  const float angle = isArriving ? t - 1 + shift : 1 - t + shift;
  return std::exp2(10 * (t - 1)) * std::sin(angle * 2 * Pi / period);
}

}  // namespace

std::optional<Easing> Easing::Parse(std::string_view name) {
  std::string plain;
  for (char c : name) {
    if (c == '-' || c == '_' || c == ' ') continue;
    // Adding 32 turns an ASCII capital into its small letter, independent of the locale.
    plain += c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
  }
  if (plain == "linear") return Easing(Ease::Linear);
  std::string_view family = plain;
  // Removes the prefix only on a match, so a failed attempt leaves the name intact for the next
  // one.
  const auto takes = [&](std::string_view start) {
    if (!family.starts_with(start)) return false;
    family.remove_prefix(start.size());
    return true;
  };
  int direction = 0;
  // "inout" must be tried before "in", or "inoutsine" would leave "outsine", which is no family.
  if (takes("inout")) {
    direction = 2;
  } else if (takes("out")) {
    direction = 1;
  } else if (!takes("in")) {
    return std::nullopt;
  }
  for (auto [known, first] : Families) {
    // "Out-Back" arrives here as "back" with direction 1, and InBack + 1 is OutBack.
    if (family == known) return Easing(static_cast<Ease>(static_cast<int>(first) + direction));
  }
  return std::nullopt;
}

Easing Easing::WithOvershoot(float overshoot) const {
  Easing changed = *this;
  changed._overshoot = overshoot;
  return changed;
}

float Easing::operator()(float t) const {
  // Curves and Linear receive t unclamped, so they may also be evaluated outside 0 to 1.
  if (_curve) return _curve->At(t);
  if (_ease == Ease::Linear) return t;
  // The formulas below rely on this range: InCirc would otherwise take the root of a negative
  // number, and Elastic is not quite 0 at the start.
  if (t <= 0) return 0;
  if (t >= 1) return 1;

  // For InOutQuad the index is 5, so the direction is 5 % 3 = 2 and the family is two values back,
  // at InQuad.
  const int index = static_cast<int>(_ease) - static_cast<int>(Ease::InSine);
  const auto direction = static_cast<Direction>(index % 3);
  const auto family = static_cast<Ease>(static_cast<int>(_ease) - index % 3);
  const bool isBothWays = direction == Direction::InOut;
  const auto in = [&](float x, bool isArriving = false) {
    switch (family) {
      case Ease::InSine:
        return 1 - std::cos(x * Pi / 2);
      case Ease::InQuad:
        return x * x;
      case Ease::InCubic:
        return x * x * x;
      case Ease::InQuart:
        return x * x * x * x;
      case Ease::InQuint:
        return x * x * x * x * x;
      case Ease::InExpo:
        return x <= 0 ? 0 : std::exp2(10 * (x - 1));
      case Ease::InCirc:
        return 1 - std::sqrt(1 - x * x);
      // The "inOut" forms have half the time, so they need more overshoot and a longer period to look the same.
      case Ease::InBack: {
        const float overshoot = isBothWays ? _overshoot * 1.525f : _overshoot;
        return x * x * ((overshoot + 1) * x - overshoot);
      }
      case Ease::InElastic:
        return Elastic(x, isBothWays ? 0.45f : 0.3f, isArriving);
      default:
        return Bounce(x);
    }
  };
  if (direction == Direction::In) return in(t);
  if (direction == Direction::Out) return 1 - in(1 - t, true);
  // Every "in" form is 1 at x = 1, so the halves meet at 0.5. InOutQuad at 0.75 gives 1 - 0.5² / 2
  // = 0.875.
  return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t, true) / 2;
}

}  // namespace Engine
