#pragma once

#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// An animation curve that interpolates smoothly between keys. It is constant before the first key and after the last.
class Curve {
 public:
  // Slopes are in value per second. An infinite slope holds the value until the next key.
  struct Key {
    float Time = 0;
    float Value = 0;
    float SlopeBefore = 0;
    float SlopeAfter = 0;
  };

  Curve() = default;
  explicit Curve(std::vector<Key> keys);
  static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
  // Flat at both ends: 3t² - 2t³.
  static Curve EaseInOut(float fromTime = 0, float fromValue = 0, float toTime = 1, float toValue = 1);

  // Returns 0 if the curve has no keys.
  float At(float time) const;

  const std::vector<Key>& Keys() const { return _keys; }
  float Duration() const { return _keys.empty() ? 0 : _keys.back().Time; }

 private:
  std::vector<Key> _keys;
};

}  // namespace Engine
