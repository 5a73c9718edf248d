/*
 * Picks the one season trophy that represents a hero, either over all seasons or within one. Both
 * queries share FindBest, and their result always holds exactly one trophy, so a view has
 * something to show even for a hero without success.
 */
#include "game/home/profile/HeroTrophiesProvider.h"

#include <optional>
#include <tuple>

#include "game/config/StaticData.h"
#include "game/config/season/StaticTrophies.h"
#include "game/home/profile/HeroHistoryCollectable.h"

namespace Zemlo {

TYPE(HeroTrophiesProvider, Component) {}
TYPE(SeasonHeroTrophiesProvider, HeroTrophiesProvider) {}

namespace {

// Places 1 to 3 earn a trophy; FindBest skips the rest.
constexpr std::int32_t LastPlaceWithTrophy = 3;

std::shared_ptr<StaticTrophy> FindSeasonTrophy(std::int32_t division, std::int32_t place) {
  return GameServices::StaticData()->StaticTrophies->GetSeasonTrophy(division, place);
}

HeroTrophiesProvider::Trophies FindBest(std::int64_t heroId, std::optional<std::int32_t> seasonNo) {
  const auto history = FindPlayerHistory(heroId);
  std::shared_ptr<PlayerHistoryStats> best;
  // The smaller tuple is better, and the place counts before the division: place 1 in division 3
  // beats place 2 in division 1.
  const auto rank = [](const PlayerHistoryStats& stats) {
    return std::tuple(stats.Data->SeasonPlace, stats.Division.Value());
  };
  for (const auto& stats : history ? history->Value() : std::vector<std::shared_ptr<PlayerHistoryStats>>()) {
    // The null tests must come before the place is read from Data. Without a season number, every
    // season qualifies.
    if (!stats || !stats->Data || (seasonNo && stats->Season.Value() != *seasonNo)) continue;
    const std::int32_t place = stats->Data->SeasonPlace;
    if (place < 1 || place > LastPlaceWithTrophy) continue;
    // On a full tie the entry met first stays.
    if (!best || rank(*stats) < rank(*best)) best = stats;
  }
  if (!best) {
    // Not owned and with place -1, this stands for the missing trophy and borrows the look of
    // first place in division 1.
    return {std::make_shared<SeasonHeroTrophy>(-1, seasonNo.value_or(-1), FindSeasonTrophy(1, 1), /*owned=*/false)};
  }
  const std::int32_t place = best->Data->SeasonPlace;
  return {std::make_shared<SeasonHeroTrophy>(place, best->Season.Value(),
                                             FindSeasonTrophy(best->Division.Value(), place), /*owned=*/true)};
}

}  // namespace

HeroTrophiesProvider::Trophies SeasonHeroTrophiesProvider::Get(std::int64_t heroId) const {
  return FindBest(heroId, std::nullopt);
}

HeroTrophiesProvider::Trophies SeasonHeroTrophiesProvider::GetBySeason(std::int64_t heroId,
                                                                       std::int32_t seasonNo) const {
  return FindBest(heroId, seasonNo);
}

}  // namespace Zemlo
