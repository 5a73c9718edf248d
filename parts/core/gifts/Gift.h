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

// A reward granted outside the shop, or a notice of a loss.
class Gift : public Award {
 public:
  Primitive<std::int64_t> SenderId;

  // Up to three rewards. The uncapped amounts are the values before any limit was applied.
  Primitive<std::int64_t> Amount, Amount2, Amount3;
  Primitive<std::int64_t> UncappedAmount, UncappedAmount2, UncappedAmount3;
  Primitive<GiftType> Type, Type2, Type3;
  std::shared_ptr<Array<std::uint64_t>> Items;
  std::shared_ptr<Array<std::int64_t>> ItemsAmount;
  Primitive<std::string> MountOverlayType;
  Primitive<std::int32_t> MountOverlayDaysDuration;

  std::int64_t ExpirationTs = 0;  // 0: never
  Primitive<GiftGroup> Layout;

  // Battle gifts: the two guilds or countries, their scores and sides, and the best players.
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
  Primitive<std::int64_t> TankId, TankScore, TankGuildId;  // shown as the "charger"
  Primitive<std::int64_t> OwnChampionScore, OwnTankScore;
  bool ShieldEvaded = false;

  // Season, tournament and event gifts.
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
  bool IsVisible() const { return IsVisible(GetGroup()); }  // shown in the gift list
  static bool IsVisible(GiftGroup group);
  std::int64_t EndTimestamp() const override { return EndOf(ExpirationTs); }
  bool HasRewardToClaim() const override;
  bool HasAttackPoints() const;

  // Returns all rewards for display, using the GetAllRewards function set by the game.
  ItemConfigs GetRewards() const;
  static std::function<ItemConfigs(const Gift&)> GetAllRewards;

  std::vector<std::shared_ptr<ItemConfig>> GetItemRewards() const;

  struct GiftRewardConfig {
    GiftRewardConfig(Parts::GiftType giftType, std::int64_t amount, std::optional<std::int64_t> uncappedAmount);

    Parts::GiftType GiftType;
    std::int64_t Amount;
    std::optional<std::int64_t> UncappedAmount;  // set only if it differs from Amount
  };
  std::vector<GiftRewardConfig> GetRewardConfigs() const;

  // The battle from the player's perspective. If the server sent no sides, the player's guild is on the left. For
  // countries, a number derived from the code stands in for the guild id.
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

  // Accepts the legacy "skins" keys for items.
  void KeepUndeclared(std::string_view key, std::string_view json);

 private:
  bool IsCountry(const Primitive<std::string>& code, const Primitive<std::string>& otherCode) const;
  std::int64_t FirstTeam() const;
  std::int64_t SecondTeam() const;
  bool IsLeftTeamMine(std::int64_t myGuildId) const;
};

}  // namespace Parts
