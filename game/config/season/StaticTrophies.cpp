/*
 * Finds trophies by division and place. Both public lookups use OfPlace, which takes the
 * division's ids from one index and filters them by place with another; they differ only in which
 * match they return.
 */
#include "game/config/season/StaticTrophies.h"

namespace Zemlo {

TYPE(StaticTrophy, Bridge) {
  Member("id", &StaticTrophy::Id);
  Member("div_no", &StaticTrophy::DivisionNo);
  Member("i", &StaticTrophy::AssetId);
  Member("t", &StaticTrophy::Type);
  Member("place_no", &StaticTrophy::PlaceNo);
}

std::vector<StaticTrophies::Held> StaticTrophies::OfPlace(std::int32_t divisionNo, std::int32_t placeNo) const {
  std::vector<Held> trophies;
  for (std::int64_t id : GetDivisionNoTrophies(divisionNo)) {
    // An id without an entry in the place index counts as place 0. Entries that cannot be fetched
    // are left out, so callers can use the results without a null check.
    if (_placeNoIndex.KeyToIndex(id).value_or(0) == placeNo && Get(id)) trophies.push_back(Get(id));
  }
  return trophies;
}

std::shared_ptr<StaticTrophy> StaticTrophies::Get(std::int32_t divisionNo, std::int32_t placeNo) const {
  const std::vector<Held> trophies = OfPlace(divisionNo, placeNo);
  // The first match in index order, whatever its type.
  return trophies.empty() ? nullptr : trophies.front();
}

std::shared_ptr<StaticTrophy> StaticTrophies::GetSeasonTrophy(std::int32_t divisionNo, std::int32_t placeNo) const {
  for (const Held& trophy : OfPlace(divisionNo, placeNo)) {
    if (trophy->Type.Value() == "Guild") return trophy;
  }
  return nullptr;
}

}  // namespace Zemlo
