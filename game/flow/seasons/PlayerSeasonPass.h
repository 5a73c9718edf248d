#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "framework/core/EventsHub.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/config/season/StaticSeasonPass.h"

namespace Zemlo {

class DataProvider;
class LocalDataManager;
class Player;

// The player's season pass progress and claimable rewards. Each tier has a free and a premium reward.
class PlayerSeasonPass final : public Tracked, public IEventListener<Player> {
 public:
  using Tier = std::shared_ptr<SeasonPassTier>;

  PlayerSeasonPass(std::shared_ptr<DataProvider> data, std::shared_ptr<LocalDataManager> localData,
                   const std::shared_ptr<EventsHub>& eventsHub);

  bool CanBeClaimed(const Tier& tier, bool includePremium) const { return MightBeClaimed(tier, includePremium, false); }
  bool IsClaimed(const Tier& tier, bool includePremium) const { return MightBeClaimed(tier, includePremium, true); }
  // Returns true if the tier is reached and one of its rewards has the given taken state.
  bool MightBeClaimed(const Tier& tier, bool includePremium, bool isTaken) const;

  Tier GetFirstToClaim(bool includePremium) const;
  Tier GetLastToClaim(bool includePremium) const { return GetLastUnlocked(includePremium, false); }
  Tier GetLastClaimed(bool includePremium) const { return GetLastUnlocked(includePremium, true); }
  Tier GetLastUnlocked(bool includePremium, bool claimed) const;
  Tier GetLast() const;
  Tier GetFirstToReach() const;  // the last tier if all are reached

  bool AnyTierCanBeClaimed() const;
  bool ShouldShowBadge() const;

  // Returns the rewards in tier order, without summing them. `forcedPassState` overrides whether the player has the
  // pass.
  Configs GetAllUncollectedRewards(std::int64_t currentTimestamp, std::int32_t seasonNo,
                                   std::optional<bool> forcedPassState = {}) const;
  // Returns the premium rewards summed by kind.
  Configs SumPremiumRewards(std::int32_t seasonNo, bool onlyReached) const;

  std::int32_t GetReachedPremiumTiersWithEnergyCount() const;
  bool IsPremiumTierWithEnergyUnlocked(std::int32_t previousPoints, std::int32_t newPoints) const;

  void OnEvent(Player& player) override;

 private:
  std::shared_ptr<PlayerSeasonPassData> PassData() const;
  std::int32_t Points() const;
  std::int32_t SeasonNo() const;
  StaticSeasonPass::Tiers Tiers() const;
  void OnPointsChanged(std::int32_t previous, std::optional<std::int32_t> points);

  const std::shared_ptr<DataProvider> _data;
  const std::shared_ptr<LocalDataManager> _localData;
  std::int64_t _playerId = 0;
  std::optional<std::int32_t> _previousPoints;  // reset when the player changes
};

}  // namespace Zemlo
