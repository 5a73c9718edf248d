/*
 * Reads one picture id, chosen by member pointer, from the background of the running season, or of
 * season 0 when none runs, and gives 0 if data is absent.
 */
#include "game/flow/seasons/SeasonPictures.h"

#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/model/league/Season.h"

namespace Zemlo {

std::uint64_t SeasonPicture(std::uint64_t StaticSeasonBackground::* picture) {
  const StaticData* data = GameServices::StaticData();
  const auto& running = Live().Season;
  const auto season = data == nullptr ? nullptr : data->StaticSeasons->Get(running ? running->No.Value() : 0);
  return season && season->Background ? (*season->Background).*picture : 0;
}

}  // namespace Zemlo
