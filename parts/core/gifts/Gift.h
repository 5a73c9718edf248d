#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/data/Array.h"
#include "parts/core/awards/Award.h"
#include "parts/core/gifts/GiftDetails.h"
#include "parts/core/gifts/GiftTypes.h"
#include "parts/core/items/IItemConfig.h"

namespace Parts {

class ItemConfig;

// Nearly everything that the player is given outside the shop, and notices of what he lost.
class Gift : public Award {
 public:
  Primitive<std::int64_t> SenderId;

  // Up to three rewards. Uncapped: what it would have been without a limit.
  Primitive<std::int64_t> Amount, Amount2, Amount3;
  Primitive<std::int64_t> UncappedAmount, UncappedAmount2, UncappedAmount3;
  Primitive<GiftType> Type, Type2, Type3;
  std::shared_ptr<Array<std::uint64_t>> Items;
  std::shared_ptr<Array<std::int64_t>> ItemsAmount;
  Primitive<std::string> MountOverlayType;
  Primitive<std::int32_t> MountOverlayDaysDuration;

  std::int64_t ExpirationTs = 0;  // 0: never
  Primitive<GiftGroup> Layout;

  // Of a battle: the two guilds, or countries, with their scores and sides, and its best players.
  std::shared_ptr<GiftDetails> Details;
  std::int64_t GuildId1 = 0, GuildId2 = 0;
  std::int64_t Score1 = 0, Score2 = 0;
  Primitive<BattleGuildSide> Guild1Side, Guild2Side;
  Primitive<std::string> PlayerCountryCode;
  Primitive<std::string> Team1CountryCode, Team2CountryCode;
  Primitive<std::int64_t> PlayerGuild;
  Primitive<std::int32_t> SeasonDay;
  Primitive<std::int64_t> BattleId;
  Primitive<std::string> BattleTournamentType;
  Primitive<std::int64_t> ChampionId, ChampionScore, ChampionGuildId;
  Primitive<std::int64_t> TankId, TankScore, TankGuildId;  // the charger
  Primitive<std::int64_t> OwnChampionScore, OwnTankScore;
  bool ShieldEvaded = false;

  // Of a season, a tournament or an event.
  Primitive<std::int64_t> GuildId;
  Primitive<std::int32_t> SeasonNumber, Rank;
  Primitive<std::int64_t> StaticEventId;
  Primitive<std::int32_t> Promotion;
  Primitive<std::int32_t> Stage;
  Primitive<std::int32_t> PlaceNo;
  Primitive<std::int64_t> RewardTrophyId;
  Primitive<Parts::TournamentType> TournamentType;
  Primitive<std::uint64_t> HitThreeEventId;
  Primitive<std::uint64_t> MilestonePointsThreshold;
  Primitive<std::int32_t> HitThreeEventRankingPlace;
  Primitive<std::uint64_t> HitThreeEventRankingScore;
  std::shared_ptr<Array<std::int32_t>> StonesQualities;

  std::function<void()> OnUse;

  GiftGroup GetGroup() const;
  bool IsVisible() const { return IsVisible(GetGroup()); }  // in the list of gifts
  static bool IsVisible(GiftGroup group);
  std::int64_t EndTimestamp() const override { return EndOf(ExpirationTs); }
  bool HasRewardToClaim() const override;
  bool HasAttackPoints() const;

  // All that the gift gives, as views show it. The game says how.
  ItemConfigs GetRewards() const;
  static std::function<ItemConfigs(const Gift&)> GetAllRewards;

  std::vector<std::shared_ptr<ItemConfig>> GetItemRewards() const;

  struct GiftRewardConfig {
    GiftRewardConfig(Parts::GiftType giftType, std::int64_t amount, std::optional<std::int64_t> uncappedAmount);

    Parts::GiftType GiftType;
    std::int64_t Amount;
    std::optional<std::int64_t> UncappedAmount;  // when it says more than the amount
  };
  std::vector<GiftRewardConfig> GetRewardConfigs() const;

  // The battle as the player sees it: without sides from the server his own guild is on the left. A country is named by
  // a number where a guild is asked for.
  bool IsFromContinentalTournament() const;
  bool SwapSides(std::optional<std::int64_t> myGuildId) const { return myGuildId == GuildId2; }
  BattleGuildSide GetGuild1Side(std::optional<std::int64_t> myGuildId) const;
  BattleGuildSide GetGuild2Side(std::optional<std::int64_t> myGuildId) const;
  std::int64_t GetGuild1(std::optional<std::int64_t> myGuildId) const;
  std::int64_t GetGuild2(std::optional<std::int64_t> myGuildId) const;
  bool IsGuild1HomeSide(std::optional<std::int64_t> myGuildId) const { return GetGuild1(myGuildId) == GuildId1; }
  bool IsGuild2HomeSide(std::optional<std::int64_t> myGuildId) const { return GetGuild2(myGuildId) == GuildId1; }
  std::int64_t GetScore1(std::optional<std::int64_t> myGuildId) const;
  std::int64_t GetScore2(std::optional<std::int64_t> myGuildId) const;
  BattleResult GetBattleResult(std::int64_t myGuildId) const;

  // An older name of the items is still sent.
  void KeepUndeclared(std::string_view key, std::string_view json);

 private:
  bool IsCountry(const Primitive<std::string>& code, const Primitive<std::string>& otherCode) const;
  std::int64_t FirstTeam() const;
  std::int64_t SecondTeam() const;
  bool IsLeftTeamMine(std::int64_t myGuildId) const;
};

}  // namespace Parts
