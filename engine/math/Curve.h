#pragma once

#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// A value drawn over time: a smooth line through keys. Before the first and after the last key it stays level.
class Curve {
 public:
  // The slopes are in value per second, before and after the key; an infinite one makes the value jump at the next key.
  struct Key {
    float Time = 0;
    float Value = 0;
    float SlopeBefore = 0;
    float SlopeAfter = 0;
  };

  Curve() = default;
  explicit Curve(std::vector<Key> keys);
  static Curve Constant(float value);
  static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
  // Level at both ends: 3t² - 2t³.
  static Curve EaseInOut(float fromTime = 0, float fromValue = 0, float toTime = 1, float toValue = 1);

  // A curve without keys is 0 everywhere.
  float At(float time) const;

  const std::vector<Key>& Keys() const { return _keys; }
  float Duration() const { return _keys.empty() ? 0 : _keys.back().Time; }

 private:
  std::vector<Key> _keys;
};

}  // namespace Engine
