#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "engine/animation/Tween.h"

namespace Parts {

// A number on the screen that counts to its new value. A new value replaces the count in progress.
class CountedNumber {
 public:
  // Calls `write` with each value on the way, or once if the first value is set or `seconds` is 0. The count ends
  // without a call when the owner is destroyed.
  void Set(const Tracked* owner, std::int64_t value, float seconds, std::function<void(std::int64_t)> write);

  std::optional<std::int64_t> Shown() const { return _shown; }  // nullopt until first set

 private:
  std::optional<std::int64_t> _shown;
  Tween _counting;
};

}  // namespace Parts
