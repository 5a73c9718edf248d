/*
 * Turns a progress share into a concrete value and hands it to a setter. ValueMotion fixes its
 * start and end in Begin(), then each Show() interpolates between them through Between(). Integers
 * are rounded and clamped there, and types that are not plain numbers go to Lerp().
 */
#pragma once

#include <array>
#include <cmath>
#include <functional>
#include <limits>
#include <type_traits>
#include <utility>

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"

namespace Engine {

// The value that a tween animates.
class TweenMotion {
 public:
  virtual ~TweenMotion() = default;

  // Captures the start value unless one was given.
  virtual void Begin(bool isRelative) = 0;
  virtual void Show(float share) = 0;  // 0 is the start, 1 the end; easings and rounds may exceed this range
};

// Element-wise operations on arrays.
template <std::size_t N>
std::array<float, N> Lerp(const std::array<float, N>& a, const std::array<float, N>& b, float t) {
  std::array<float, N> result;
  for (std::size_t index = 0; index < N; ++index) result[index] = a[index] + (b[index] - a[index]) * t;
  return result;
}
// Keep both array functions above Between() and Sum(): argument-dependent lookup for
// std::array<float, N> does not search Engine, so they are found only if declared earlier.
template <std::size_t N>
std::array<float, N> operator+(std::array<float, N> a, const std::array<float, N>& b) {
  for (std::size_t index = 0; index < N; ++index) a[index] += b[index];
  return a;
}

// Interpolates between two values. Returns exactly `end` at 1.
template <class T>
T Between(const T& start, const T& end, float share) {
  if (share == 1) return end;
  if constexpr (std::is_integral_v<T>) {
    // Computed in double and rounded: from 0 to 10, a share of 0.25 gives 2.5 and shows 3.
    const double from = static_cast<double>(start);
    const double value = std::round(from + (static_cast<double>(end) - from) * share);
    constexpr double Lowest = static_cast<double>(std::numeric_limits<T>::min());
    constexpr double Highest = static_cast<double>(std::numeric_limits<T>::max());
    // An overshooting easing can leave the range of T, where the cast would be undefined. A
    // uint8_t going from 0 to 250 reaches 275 at a share of 1.1 and shows 255.
    if (value <= Lowest) return std::numeric_limits<T>::min();
    return value >= Highest ? std::numeric_limits<T>::max() : static_cast<T>(value);
  } else if constexpr (std::is_floating_point_v<T>) {
    return start + (end - start) * static_cast<T>(share);
  } else {
    return Lerp(start, end, share);
  }
}

template <class T>
T Sum(const T& a, const T& b) {
  if constexpr (std::is_same_v<T, Color>) {
    return {a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A};
  } else {
    // Small integer types are promoted to int by the addition, hence the cast.
    return static_cast<T>(a + b);
  }
}

template <class T>
class ValueMotion final : public TweenMotion {
 public:
  using Getter = std::function<T()>;
  using Setter = std::function<void(const T&)>;

  ValueMotion(Getter get, const T& end, Setter set) : _get(std::move(get)), _set(std::move(set)), _end(end) {}
  ValueMotion(const T& start, const T& end, Setter set) : _set(std::move(set)), _start(start), _end(end) {}

  void SetValues(const T& start, const T& end) {
    _get = nullptr;
    _start = start;
    _end = end;
  }
  void SetEnd(const T& end) { _end = end; }

  void Begin(bool isRelative) override {
    // The getter is moved out before the call, so the start is read only once.
    if (_get) _start = std::exchange(_get, nullptr)();
    // Turns the offset into an absolute end: start 10 and offset 5 give 15. A second call would
    // add the start again.
    if (isRelative) _end = Sum(_start, _end);
  }
  void Show(float share) override { _set(Between(_start, _end, share)); }

 private:
  Getter _get;
  Setter _set;
  T _start{};
  T _end;
};

}  // namespace Engine
