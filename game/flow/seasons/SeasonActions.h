#pragma once

#include <cstdint>
#include <list>

#include "game/flow/Actions.h"

namespace Zemlo {

// League and season requests. League requests are skipped if the player has no guild.
class SeasonActions : public Actions {
 public:
  using Actions::Actions;

  void GetLeague();
  void GetLeagueAllData();
  Promise<> GetLeagueStats();
  void GetPlayersSeasonRanking(Finished onFinish = {});
  // Claims the given season pass tiers (0 to skip one) and marks them as taken immediately.
  void ClaimSeasonPassRewards(std::int32_t rewardNo, std::int32_t premiumNo, Answered onSuccess);

 private:
  bool HasNoGuild() const;
  void ShowAsTaken(const Promise<ServerAnswer>& answer, std::int32_t no, bool premium);  // until it has failed
  bool IsFinalTier(std::int32_t no) const;

  std::list<Done> _claimsUnderWay;  // each shows its tier as taken again
};

}  // namespace Zemlo
