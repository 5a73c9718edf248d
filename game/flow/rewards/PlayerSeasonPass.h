#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "framework/core/EventsHub.h"
#include "game/config/rewards/Config.h"
#include "game/config/season/StaticSeasonPass.h"

namespace Zemlo {

class DataProvider;
class LocalDataManager;
class Player;

// How far the player is on the pass of the season, and what he can claim. Tiers have a reward for everybody, and one
// for who bought the pass.
class PlayerSeasonPass final : public Tracked, public IEventListener<Player> {
 public:
  using Tier = std::shared_ptr<SeasonPassTier>;

  PlayerSeasonPass(std::shared_ptr<DataProvider> data, std::shared_ptr<LocalDataManager> localData,
                   const std::shared_ptr<EventsHub>& eventsHub);

  bool CanBeClaimed(const Tier& tier, bool includePremium) const { return MightBeClaimed(tier, includePremium, false); }
  bool IsClaimed(const Tier& tier, bool includePremium) const { return MightBeClaimed(tier, includePremium, true); }
  // The player has reached the tier, and has taken one of its rewards, or not.
  bool MightBeClaimed(const Tier& tier, bool includePremium, bool isTaken) const;

  Tier GetFirstToClaim(bool includePremium) const;
  Tier GetLastToClaim(bool includePremium) const { return GetLastUnlocked(includePremium, false); }
  Tier GetLastClaimed(bool includePremium) const { return GetLastUnlocked(includePremium, true); }
  Tier GetLastUnlocked(bool includePremium, bool claimed) const;
  Tier GetLast() const;
  Tier GetFirstToReach() const;  // the last one when he has reached them all

  bool AnyTierCanBeClaimed() const;
  bool ShouldShowBadge() const;

  // In the order of the tiers, not added up. `forcedPassState` says whether he has the pass, in place of the truth.
  Configs GetAllUncollectedRewards(std::int64_t currentTimestamp, std::int32_t seasonNo,
                                   std::optional<bool> forcedPassState = {}) const;
  // What the pass itself gives, added up by kind.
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
  std::optional<std::int32_t> _previousPoints;  // of this player
};

}  // namespace Zemlo
