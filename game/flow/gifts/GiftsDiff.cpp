/*
 * Joins two gift differences and writes one out as text for the log.
 */
#include "game/flow/gifts/GiftsDiff.h"

#include "engine/base/Format.h"

namespace Zemlo {

// The first diff is taken by value and serves as the result, so the caller's objects stay
// unchanged.
GiftsDiff GiftsDiff::Merge(GiftsDiff diff1, const GiftsDiff& diff2) {
  diff1.AddedGifts.insert(diff2.AddedGifts.begin(), diff2.AddedGifts.end());
  diff1.RemovedGifts.insert(diff2.RemovedGifts.begin(), diff2.RemovedGifts.end());
  return diff1;
}

std::string GiftsDiff::ToString() const {
  const auto lines = [](const std::set<std::int64_t>& gifts) {
    std::string text;
    // The line break precedes each line but the first, so the list has no trailing one.
    for (const std::int64_t id : gifts) text += Format("{0}\tgiftId: {1}", text.empty() ? "" : "\n", id);
    return text;
  };
  return "added:\n" + lines(AddedGifts) + "\nremoved:\n" + lines(RemovedGifts);
}

}  // namespace Zemlo
