#include "game/config/season/StaticTrophies.h"

namespace Zemlo {

TYPE(StaticTrophy, Bridge) {
  Member("id", &StaticTrophy::Id);
  Member("div_no", &StaticTrophy::DivisionNo);
  Member("i", &StaticTrophy::AssetId);
  Member("t", &StaticTrophy::Type);
  Member("place_no", &StaticTrophy::PlaceNo);
}

std::shared_ptr<StaticTrophy> StaticTrophies::GetByPlace(std::int32_t divisionNo, std::int32_t placeNo) const {
  for (std::int64_t id : GetDivisionNoTrophies(divisionNo)) {
    if (_placeNoIndex.KeyToIndex(id) != placeNo) continue;
    if (const auto& trophy = Get(id)) return trophy;
  }
  return nullptr;
}

std::shared_ptr<StaticTrophy> StaticTrophies::GetSeasonTrophy(std::int32_t divisionNo, std::int32_t placeNo) const {
  for (std::int64_t id : GetDivisionNoTrophies(divisionNo)) {
    if (_placeNoIndex.KeyToIndex(id) != placeNo) continue;
    const auto& trophy = Get(id);
    if (trophy && trophy->Type.Value() == "Guild") return trophy;
  }
  return nullptr;
}

}  // namespace Zemlo
