/*
 * Describes the fixed data of tournaments: their kinds, graphics and the rewards for each place
 * and season. The TYPE tables tie short data keys to fields, and the two static groups name the
 * tables the rows belong to. Rewards are searched by tournament type, place and season, and a
 * found row leads on to its trophy through the current static data.
 */
#include "game/seasons/tournaments/model/StaticTournaments.h"

#include "engine/base/Format.h"
#include "framework/staticdata/StaticData.h"
#include "game/config/StaticData.h"
#include "game/model/DataProvider.h"

namespace Zemlo {

TYPE(StaticTournament, Bridge) {
  Member("m", &StaticTournament::Type);
  Member("d", &StaticTournament::Duration);
  Member("id", &StaticTournament::Id);
  Member("s", &StaticTournament::StagesCount);
  Member("ss", &StaticTournament::StartStage);
  Member("nt", &StaticTournament::NameTag);
  Member("i", &StaticTournament::Location1AssetId);
  Member("i2", &StaticTournament::Location2AssetId);
  Member("i3", &StaticTournament::Location3AssetId);
  Member("i4", &StaticTournament::HomeIconAssetId);
  Member("i5", &StaticTournament::HomeBannerAssetId);
  Member("i6", &StaticTournament::LocationPreviewAssetId);
  Member("i7", &StaticTournament::HomeCalendarIconAssetId);
  Member("i8", &StaticTournament::CalendarBackgroundAssetId);
  Member("alp", &StaticTournament::AssetLocationPlaces);
  Member("i9", &StaticTournament::OvertimePopupBackgroundAssetId);
  Member("i10", &StaticTournament::CalenderBannerAssetId);
  Member("i11", &StaticTournament::CompetitionsBannerAssetId);
  Member("lqs", &StaticTournament::QualifiedSlots);
}
TYPE(TournamentReward, Reward) {
  Member("trophy", &TournamentReward::StaticTrophyId);
}
TYPE(StaticTournamentReward, Bridge) {
  Member("m", &StaticTournamentReward::Type);
  Member("no", &StaticTournamentReward::PlaceNo);
  Member("sno", &StaticTournamentReward::SeasonNo);
  Member("reward", &StaticTournamentReward::Reward);
}

static const Data::StaticGroup<StaticTournaments> StaticTournamentsGroup("static_tournaments");
static const Data::StaticGroup<StaticTournamentRewards> StaticTournamentRewardsGroup("static_tournamentrewards");

std::uint64_t StaticTournament::GetLocationAssetId(std::int32_t lineIndex) const {
  if (lineIndex >= 0 && lineIndex <= 4) return Location3AssetId.Value();
  return (lineIndex >= 5 && lineIndex <= 7 ? Location2AssetId : Location1AssetId).Value();
}

std::uint64_t StaticTournament::GetLocationPlaceAssetId(std::int32_t lineIndex) const {
  return AssetLocationPlaces ? AssetLocationPlaces->Get(lineIndex) : 0;
}

// Stage 2 gives "T_TOURNAMENT_STAGE_2_SHORT".
std::string StaticTournament::GetTournamentStageNameTag(std::int32_t stage) {
  return Format("T_TOURNAMENT_STAGE_{0}_SHORT", stage);
}

// The reward stores only the trophy's id, so the trophy is looked up at each call. A row without a
// reward has none.
std::shared_ptr<StaticTrophy> StaticTournamentReward::Trophy() const {
  return Reward ? DataProvider::CurrentStaticData()->StaticTrophies->Get(Reward->StaticTrophyId) : nullptr;
}

StaticTournamentRewards::StaticTournamentRewards(std::string name) : LazyMap(std::move(name)) {
  // The rows are found by their contents.
  AddIndex<std::string>("TypeIndex");
  AddIndex<std::int32_t>("PlaceIndex");
  AddIndex<std::int32_t>("SeasonIndex");
}

// Goes through the rows in turn and returns the first one in which all three values match.
StaticTournamentRewards::Held StaticTournamentRewards::Get(std::string_view type, std::int32_t place,
                                                           std::int32_t seasonNo) const {
  for (const Held& row : GetAll()) {
    if (row->Type.Value() == type && row->PlaceNo == place && row->SeasonNo == seasonNo) return row;
  }
  return nullptr;
}

// Keeps the best match so far and replaces it only by a strictly later season: matching rows of
// seasons 2, 5 and 3 give season 5. Since the comparison starts at 0, a row of season 0 is never
// picked by this loop.
StaticTournamentRewards::Held StaticTournamentRewards::GetAny(std::string_view type, std::int32_t place) const {
  Held latest;
  for (const Held& row : GetAll()) {
    const bool isLater = row->SeasonNo > (latest ? latest->SeasonNo : 0);
    if (isLater && row->Type.Value() == type && row->PlaceNo == place) latest = row;
  }
  return latest ? latest : Get(0);
}

}  // namespace Zemlo
