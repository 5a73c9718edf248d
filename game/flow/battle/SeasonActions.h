#pragma once

#include <cstdint>

#include "game/flow/Actions.h"

namespace Zemlo {

// Leagues and the season. Who has no guild has no league: he asks for nothing.
class SeasonActions : public Actions {
 public:
  using Actions::Actions;

  void GetLeague();
  void GetLeagueAllData();
  void GetLeagueStats();
  void GetPlayersSeasonRanking();
  // Tiers of the season pass, 0 for none; they show as taken at once.
  void ClaimSeasonPassRewards(std::int32_t rewardNo, std::int32_t premiumNo, Done onSuccess);

 private:
  bool HasNoGuild() const;
};

}  // namespace Zemlo
