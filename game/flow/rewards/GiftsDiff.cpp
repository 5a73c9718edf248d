/*
 * Joins two gift diffs by set union, so a gift in both appears once, and formats a diff as text
 * with ids in ascending order.
 */
#include "game/flow/rewards/GiftsDiff.h"

#include "engine/base/Format.h"

namespace Zemlo {

GiftsDiff GiftsDiff::Merge(const GiftsDiff& other) const {
  GiftsDiff both = *this;
  both.AddedGifts.insert(other.AddedGifts.begin(), other.AddedGifts.end());
  both.RemovedGifts.insert(other.RemovedGifts.begin(), other.RemovedGifts.end());
  return both;
}

std::string GiftsDiff::ToString() const {
  const auto lines = [](const std::set<std::int64_t>& gifts) {
    std::string text;
    // The line break precedes each line but the first, so the list ends without one.
    for (const std::int64_t id : gifts) text += Format("{0}\tgiftId: {1}", text.empty() ? "" : "\n", id);
    return text;
  };
  return "added:\n" + lines(AddedGifts) + "\nremoved:\n" + lines(RemovedGifts);
}

}  // namespace Zemlo
