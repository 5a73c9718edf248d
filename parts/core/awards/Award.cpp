/*
 * Computes the time an award has left and the order in which awards are listed.
 */
#include "parts/core/awards/Award.h"

#include <tuple>

namespace Parts {

TYPE(Award, Bridge) {
  Member("ts", &Award::Timestamp);
}

std::int64_t Award::SecondsToExpire(std::int64_t currentTimestamp) const {
  const std::int64_t end = EndTimestamp();
  // NoEnd is passed on unchanged, since subtracting would turn it into an ordinary duration.
  return end == NoEnd ? NoEnd : end - currentTimestamp;
}

bool Award::Comparer(const Award& a, const Award& b) {
  // Among equal timestamps the higher id comes first.
  return std::tie(a.Timestamp, a.Id) > std::tie(b.Timestamp, b.Id);
}

}  // namespace Parts
