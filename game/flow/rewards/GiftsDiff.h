#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "framework/data/updates/UpdateEvents.h"

namespace Zemlo {

// Which gifts came and went.
struct GiftsDiff {
  std::set<std::int64_t> AddedGifts;
  std::set<std::int64_t> RemovedGifts;

  GiftsDiff Reversed() const { return {RemovedGifts, AddedGifts}; }
  // Together: a gift that came in one and went in the other is in both sets.
  GiftsDiff Merge(const GiftsDiff& other) const;
  bool IsEmpty() const { return AddedGifts.empty() && RemovedGifts.empty(); }
  std::string ToString() const;
};

// Tells in the tick of the update, after its merge.
struct GiftsUpdatedEventData : IDataUpdate<GiftsDiff> {
  using IDataUpdate::IDataUpdate;
};

}  // namespace Zemlo
