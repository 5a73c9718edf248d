/*
 * Evaluates a curve through keys with a slope on either side of each. The constructor sorts the
 * keys by time, which the binary search in At needs.
 */
#include "engine/math/Curve.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {

Curve::Curve(std::vector<Key> keys) : _keys(std::move(keys)) {
  std::ranges::stable_sort(_keys, {}, &Key::Time);
}

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
  // Equal times would divide by zero.
  const float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
  return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

Curve Curve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue) {
  return Curve({{fromTime, fromValue, 0, 0}, {toTime, toValue, 0, 0}});
}

float Curve::At(float time) const {
  if (_keys.empty()) return 0;
  // Finds the first key later than the time, so the segment below never has zero length, even with
  // duplicate times. Outside the keys, the end values hold.
  const auto next = std::ranges::upper_bound(_keys, time, {}, &Key::Time);
  if (next == _keys.begin()) return next->Value;
  const Key& from = *std::prev(next);
  if (next == _keys.end()) return from.Value;
  const Key& to = *next;
  // An infinite slope makes a step: the earlier value holds until the next key.
  if (!std::isfinite(from.SlopeAfter) || !std::isfinite(to.SlopeBefore)) return from.Value;

  const float length = to.Time - from.Time;
  const float t = (time - from.Time) / length;
  const float t2 = t * t;
  const float t3 = t2 * t;
  // Cubic Hermite interpolation; the length turns slopes per time unit into slopes per segment.
  // EaseInOut from 0 to 1 gives 0.15625 at a quarter.
  return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * length * from.SlopeAfter +
         (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * length * to.SlopeBefore;
}

}  // namespace Engine
