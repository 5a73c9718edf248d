#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "framework/data/updates/UpdateEvents.h"

namespace Zemlo {

// The ids of added and removed gifts.
struct GiftsDiff {
  std::set<std::int64_t> AddedGifts;
  std::set<std::int64_t> RemovedGifts;

  GiftsDiff Reversed() const { return {RemovedGifts, AddedGifts}; }
  // Returns the union. A gift added in one diff and removed in the other ends up in both sets.
  GiftsDiff Merge(const GiftsDiff& other) const { return Merge(*this, other); }
  static GiftsDiff Merge(GiftsDiff diff1, const GiftsDiff& diff2);
  bool IsEmpty() const { return AddedGifts.empty() && RemovedGifts.empty(); }
  std::string ToString() const;
};

class GiftsDiffBuilder {
 public:
  void AddAddedGift(std::int64_t id) { _diff.AddedGifts.insert(id); }
  void AddRemovedGift(std::int64_t id) { _diff.RemovedGifts.insert(id); }
  GiftsDiff Build() const { return _diff; }

 private:
  GiftsDiff _diff;
};

// Delivered after the update is merged.
struct GiftsUpdatedEventData : IDataUpdate<GiftsDiff> {
  using IDataUpdate::IDataUpdate;
};

}  // namespace Zemlo
