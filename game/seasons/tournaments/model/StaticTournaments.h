#pragma once

#include "framework/data/Array.h"
#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Reward.h"
#include "game/config/season/StaticTrophies.h"

namespace Zemlo {

// A kind of tournament. Asset ids refer to graphic files.
class StaticTournament : public Bridge {
 public:
  std::int64_t Key = 0;
  Primitive<std::string> Type;  // e.g. "global"; the key of its rewards and roll multipliers
  std::int32_t Duration = 0;
  std::int64_t Id = 0;
  std::int32_t StagesCount = 0;
  std::int32_t StartStage = 0;  // 0: the tournament begins with a group phase
  Primitive<std::int32_t> NameTag;
  Primitive<std::uint64_t> Location1AssetId;
  Primitive<std::uint64_t> Location2AssetId;
  Primitive<std::uint64_t> Location3AssetId;
  Primitive<std::uint64_t> HomeIconAssetId;
  Primitive<std::uint64_t> HomeBannerAssetId;
  Primitive<std::uint64_t> LocationPreviewAssetId;
  Primitive<std::uint64_t> HomeCalendarIconAssetId;
  Primitive<std::uint64_t> CalendarBackgroundAssetId;
  std::shared_ptr<Array<std::uint64_t>> AssetLocationPlaces;  // by battle line
  Primitive<std::uint64_t> OvertimePopupBackgroundAssetId;
  Primitive<std::uint64_t> CalenderBannerAssetId;
  Primitive<std::uint64_t> CompetitionsBannerAssetId;
  Primitive<std::int32_t> QualifiedSlots;  // the places of the group phase that lead to the play-offs

  void SetKey(std::int64_t key) { Key = key; }

  // Return 0 if there is no such file.
  std::uint64_t GetLocationAssetId(std::int32_t lineIndex) const;
  std::uint64_t GetLocationPlaceAssetId(std::int32_t lineIndex) const;
  static std::string GetTournamentStageNameTag(std::int32_t stage);
  // The teams are countries, and their fighters come from different guilds.
  bool IsContinental() const { return Type.Value() == "Continental"; }
};

class StaticTournaments : public LazyMap<std::int64_t, StaticTournament> {
 public:
  using LazyMap::LazyMap;
};

class TournamentReward : public Reward {
 public:
  std::int64_t StaticTrophyId = 0;
};

class StaticTournamentReward : public Bridge {
 public:
  std::int64_t Key = 0;
  Primitive<std::string> Type;  // of the tournament
  std::int32_t PlaceNo = 0;
  std::int32_t SeasonNo = 0;
  std::shared_ptr<TournamentReward> Reward;

  void SetKey(std::int64_t key) { Key = key; }
  std::shared_ptr<StaticTrophy> Trophy() const;  // may be null
};

class StaticTournamentRewards : public LazyMap<std::int64_t, StaticTournamentReward> {
 public:
  static constexpr std::int32_t DEFAULT_SEASON_REWARDS_NO = 0;

  explicit StaticTournamentRewards(std::string name);

  using LazyMap::Get;
  // Return null if there is no such row.
  Held Get(std::string_view type, std::int32_t place, std::int32_t seasonNo) const;
  Held GetAny(std::string_view type, std::int32_t place) const;  // of the latest season
};

}  // namespace Zemlo
