/*
 * Reads the live model and the static data for the season's screens. Whatever is missing on the
 * way, be it the season, the static data or the player, comes back as 0, null or false, so callers
 * need no tests of their own before asking.
 */
#include "game/seasons/season/SeasonData.h"

#include "framework/ui/base/TextSetter.h"
#include "game/config/StaticData.h"
#include "game/config/season/PlayerSeasonPassData.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/model/league/Season.h"

namespace Zemlo {

std::int32_t CurrentSeasonNo() {
  const auto& season = Live().Season;
  return season ? season->No.Value() : 0;
}

std::shared_ptr<StaticSeason> FindSeason(std::int32_t no) {
  const StaticData* data = GameServices::StaticData();
  return data == nullptr ? nullptr : data->StaticSeasons->Get(no);
}

std::shared_ptr<PlayerSeasonPassData> FindMySeasonPass() {
  const auto& player = Live().Player;
  return player ? player->SeasonPassData : nullptr;
}

// The pass is tested against the current time on each call, so the answer can change without new
// data.
bool HasPremiumPass() {
  const auto pass = FindMySeasonPass();
  return pass && pass->IsPremiumActive(GameServices::GetCurrentTimestamp());
}

void ShowSeasonName(TextSetter& label, const StaticSeason* season) {
  if (season == nullptr) {
    label.Setup("", "");
  } else {
    label.Setup(season->NameTag.Value(), season->Name.Value());
  }
  label.SetText();
}

}  // namespace Zemlo
