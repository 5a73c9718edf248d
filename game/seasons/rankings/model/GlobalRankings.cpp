/*
 * Maps the global rankings of guilds and players to the server data and picks the ladder for a
 * region and sorting. Guild ladders are separate members of one object, so the selection is a
 * chain of comparisons. Player rankings are a map keyed by sorting, and each entry is then split
 * by region. The views reach both through RankingsDataProvider, which reads the live data on each
 * call.
 */
#include "game/seasons/rankings/model/GlobalRankings.h"

#include <algorithm>
#include <cctype>

#include "framework/data/RootMembers.h"
#include "game/model/DataProvider.h"
#include "game/model/Live.h"
#include "game/model/Root.h"

namespace Zemlo {

ENUM(RankingRegion, Global, Local, Country, RestOfTheWorld).UnknownIsZero();
ENUM(GuildsRankingSortingType, Score, Power, FastestGrowing).UnknownIsZero();
ENUM(PlayersRankingSortingType, Level, LinePoints, CardPoints).UnknownIsZero();

TYPE(GuildsRankingScore, Bridge) {
  // Entries arrive as plain arrays, so the order of these members is the format: [7, 500, 12]
  // becomes id 7, first value 500 and second value 12. Reordering them would mix up the values
  // without an error.
  ByPosition();
  Member("id", &GuildsRankingScore::Id);
  Member("first", &GuildsRankingScore::FirstValue);
  Member("second", &GuildsRankingScore::SecondValue);
}
TYPE(GuildsRankingKinds, Bridge) {
  Member("global", &GuildsRankingKinds::Global);
  // The server calls the local region "zone", here and in the statistics and player rankings
  // below. The Zone of the country data is a separate text.
  Member("zone", &GuildsRankingKinds::Local);
  Member("country", &GuildsRankingKinds::Country);
  Member("power", &GuildsRankingKinds::Power);
  Member("fastest_growing", &GuildsRankingKinds::FastestGrowing);
}
TYPE(GuildsRankingCurrentStatsData, Bridge) {
  Member("global", &GuildsRankingCurrentStatsData::Global);
  Member("zone", &GuildsRankingCurrentStatsData::Local);
  Member("country", &GuildsRankingCurrentStatsData::Country);
  Member("power", &GuildsRankingCurrentStatsData::Power);
  Member("fastest_growing", &GuildsRankingCurrentStatsData::FastestGrowing);
  Member("s", &GuildsRankingCurrentStatsData::Score);
  Member("wl", &GuildsRankingCurrentStatsData::WonLines);
  Member("lvl_growth", &GuildsRankingCurrentStatsData::LvlGrowth);
  Member("lvl_growth_pct", &GuildsRankingCurrentStatsData::LvlGrowthPct);
}
TYPE(GuildsRankingCountryData, Bridge) {
  Member("zone", &GuildsRankingCountryData::Zone);
  Member("country", &GuildsRankingCountryData::Country);
  Member("is_rest_of_world", &GuildsRankingCountryData::IsRestOfWorld);
}
TYPE(GuildsRankingCurrentStats, Bridge) {
  Member("r", &GuildsRankingCurrentStats::Ranking);
  Member("d", &GuildsRankingCurrentStats::CountryData);
}
TYPE(GuildsRankings, Bridge) {
  Member("top", &GuildsRankings::Top);
  Member("cur_g", &GuildsRankings::CurrentGuild);
}
TYPE(PlayersRankingScore, Bridge) {
  ByPosition();
  Member("id", &PlayersRankingScore::Id);
  Member("score", &PlayersRankingScore::Score);
}
TYPE(PlayersRankingMyScore, Bridge) {
  // Position comes first here, whereas the ladder entries above start with the id.
  ByPosition();
  Member("position", &PlayersRankingMyScore::Position);
  Member("score", &PlayersRankingMyScore::Score);
}
TYPE(PlayersRankingData, Bridge) {
  Member("ladder", &PlayersRankingData::Ladder);
  Member("my", &PlayersRankingData::My);
}
TYPE(PlayersRanking, Bridge) {
  Member("country", &PlayersRanking::Country);
  Member("global", &PlayersRanking::Global);
  Member("zone", &PlayersRanking::Local);
}

static const Data::RootMember<GuildsRankings> GuildsRankingsMember("grankings");
static const Data::RootMember<PlayersRankings> PlayersRankingsMember("prankings");

std::shared_ptr<GuildsRankingScore> GuildsRanking::GetById(std::int64_t guildId) const {
  // Null entries are skipped. If an id occurred twice, the first entry would be returned.
  const auto found = std::ranges::find_if(Value(), [&](const auto& one) { return one && one->Id == guildId; });
  return found == Value().end() ? nullptr : *found;
}

std::shared_ptr<GuildsRanking> GuildsRankings::GetRanking(RankingRegion type, GuildsRankingSortingType sorting) const {
  if (!Top) return nullptr;
  if (type == RankingRegion::Local) return Top->Local;
  // Covers Country and RestOfTheWorld, which share one ladder. Sorting has no effect up to this
  // point and is used for Global alone.
  if (type != RankingRegion::Global) return Top->Country;
  if (sorting == GuildsRankingSortingType::Score) return Top->Global;
  return sorting == GuildsRankingSortingType::Power ? Top->Power : Top->FastestGrowing;
}

std::int32_t GuildsRankings::GetPlayerPlace(RankingRegion type, GuildsRankingSortingType sorting) const {
  // RestOfTheWorld gives 0 although GetRanking returns a ladder for it. In the list of guilds, 0
  // means that no extra entry is added below the ladder.
  if (!CurrentGuild || !CurrentGuild->Ranking || type == RankingRegion::RestOfTheWorld) return 0;
  const auto& places = *CurrentGuild->Ranking;
  if (type == RankingRegion::Local) return places.Local;
  if (type == RankingRegion::Country) return places.Country;
  // The order of cases has to match GetRanking, or the place would belong to a different ladder
  // than the one shown.
  if (sorting == GuildsRankingSortingType::Score) return places.Global;
  return sorting == GuildsRankingSortingType::Power ? places.Power : places.FastestGrowing;
}

bool GuildsRankings::IsRestOfWorld() const {
  // False as well while the guild or its country data is missing.
  return CurrentGuild && CurrentGuild->CountryData && CurrentGuild->CountryData->IsRestOfWorld;
}

std::string PlayersRankings::KeyOf(PlayersRankingSortingType sorting) {
  // The key is the name of the enum value in lower case, so LinePoints becomes "linepoints". It
  // serves both as the request's ranking kind and as the map key, so renaming a value in the ENUM
  // list changes both.
  std::string key(NameOf(sorting));
  std::ranges::transform(key, key.begin(),
                         [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
  return key;
}

std::shared_ptr<PlayersRankingData> PlayersRankings::GetRanking(RankingRegion type,
                                                                PlayersRankingSortingType sorting) const {
  const auto ranking = Get(KeyOf(sorting));
  // Unlike the guild rankings, RestOfTheWorld has no player ranking here and gives null, as does a
  // sorting that has not been received yet.
  if (!ranking || type == RankingRegion::RestOfTheWorld) return nullptr;
  if (type == RankingRegion::Global) return ranking->Global;
  return type == RankingRegion::Local ? ranking->Local : ranking->Country;
}

std::shared_ptr<GuildsRankings> RankingsDataProvider::Guilds() {
  return Live().Get<GuildsRankings>();
}

std::shared_ptr<PlayersRankings> RankingsDataProvider::Players() {
  return Live().Get<PlayersRankings>();
}

}  // namespace Zemlo
