/*
 * Maps the season's chest offers from their data and tells whether an offer is running.
 */
#include "game/shop/chests/model/SeasonChests.h"

#include "game/model/league/Season.h"

namespace Zemlo {

TYPE(SeasonChest, Bridge) {
  Member("id", &SeasonChest::Id);
  Member("s", &SeasonChest::StartTimestamp);
  Member("e", &SeasonChest::EndTimestamp);
  Member("ck", &SeasonChest::ChestKey);
  Member("op_fr", &SeasonChest::OpenForKeys);
}

// Both ends are inclusive, and a bound of zero or less is open. With start 0 and end 100, 100
// still passes and 101 does not.
bool SeasonChest::AreRequirementsMet(std::int64_t now) const {
  const std::int64_t start = StartTimestamp.Value();
  const std::int64_t end = EndTimestamp.Value();
  return (start <= 0 || now >= start) && (end <= 0 || now <= end);
}

std::shared_ptr<SeasonChestCollection> SeasonExtensions::Chests(const Season& season) {
  return season.GetExtensionData<std::shared_ptr<SeasonChestCollection>>("chests");
}

}  // namespace Zemlo
