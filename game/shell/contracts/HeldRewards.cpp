/*
 * Decides whether pushed rewards hold back the player's counters, and who lets the counters go
 * afterwards. Pushed ties the holds to the player's current data, and Release either frees them or
 * leaves part of them to the level-up service.
 */
#include "game/shell/contracts/HeldRewards.h"

#include <algorithm>

#include "framework/core/FindService.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/services/ILevelUps.h"

namespace Zemlo {

namespace {

template <class... TConfig>
bool HasAnyOf(const ItemConfigs& rewards) {
  // Matches derived configs too. An empty list gives false, so Pushed then returns an object
  // without holds.
  return std::ranges::any_of(
      rewards, [](const auto& reward) { return ((dynamic_cast<const TConfig*>(reward.get()) != nullptr) || ...); });
}

}  // namespace

HeldRewards HeldRewards::Pushed(const ItemConfigs& rewards) {
  const auto& player = Live().Player;
  const bool haveCounters = HasAnyOf<EnergyConfig, XpConfig, XpPercentConfig, GemConfig>(rewards);
  return player && haveCounters ? HeldRewards(*player) : HeldRewards();
}

void HeldRewards::Release(std::optional<Vector2> energyStart, std::optional<Vector2> xpStart,
                          std::optional<Vector2> gemsStart) {
  const auto* levelUps = FindService<ILevelUps>();
  // Must come before the releases below, so that energy and gems are already handed over when they
  // run. Experience is released here in either case. The update number is tested before it is
  // dereferenced, because there may be none.
  if (levelUps != nullptr && _energy.UpdateNumber() && levelUps->Holds(*_energy.UpdateNumber())) {
    _energy.HandOver();
    _gems.HandOver();
  }
  _energy.Release(energyStart);
  _xp.Release(xpStart);
  _gems.Release(gemsStart);
}

}  // namespace Zemlo
