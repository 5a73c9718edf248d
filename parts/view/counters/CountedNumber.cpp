/*
 * Counts a displayed number to a new value with a linear tween, starting from whatever is shown,
 * even in mid-count.
 */
#include "parts/view/counters/CountedNumber.h"

namespace Parts {

void CountedNumber::Set(const Tracked* owner, std::int64_t value, float seconds,
                        std::function<void(std::int64_t)> write) {
  _counting.Kill();
  if (!_shown || seconds <= 0) {
    _shown = value;
    write(value);
    return;
  }
  const auto step = [this, start = static_cast<double>(*_shown), value, write = std::move(write)](float share) {
    // The last step uses the exact value because a double can't hold every 64-bit integer. Halfway
    // from 100 to 200 it shows 150.
    _shown = share < 1 ? static_cast<std::int64_t>(start + share * (static_cast<double>(value) - start)) : value;
    write(*_shown);
  };
  _counting = Tween::FromTo(owner, 0.f, 1.f, seconds, step).SetEase(Ease::Linear);
}

}  // namespace Parts
