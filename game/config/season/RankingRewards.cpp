/*
 * Looks up ranking rewards by a text key joined from the numbers that identify them, first for the
 * given season and then for the default one.
 */
#include "game/config/season/RankingRewards.h"

#include "engine/base/Format.h"

namespace Zemlo {

TYPE(StaticLeagueReward, Bridge) {
  Member("div", &StaticLeagueReward::Division);
  Member("no", &StaticLeagueReward::Number);
  Member("sno", &StaticLeagueReward::SeasonNo);
  Member("reward", &StaticLeagueReward::Reward);
}
TYPE(PlayerRankingReward, Bridge) {
  Member("no", &PlayerRankingReward::No);
  Member("sno", &PlayerRankingReward::SeasonNo);
  Member("reward", &PlayerRankingReward::Reward);
}

std::shared_ptr<StaticLeagueReward> StaticLeagueRewards::GetReward(std::int32_t division, std::int32_t place,
                                                                   std::int32_t seasonNo) const {
  // Division 2, place 1, season 14 is sought as "2_1_14", then as "2_1_0". The result is null if
  // both are absent.
  const auto& reward = Get(Format("{0}_{1}_{2}", division, place, seasonNo));
  return reward ? reward : Get(Format("{0}_{1}_{2}", division, place, DefaultSeasonRewardsNo));
}

std::shared_ptr<PlayerRankingReward> PlayerRankingRewards::Get(std::int32_t no, std::int32_t seasonNo) const {
  // The text key selects the inherited single-argument Get, so this does not call itself.
  const auto& reward = Get(Format("{0}_{1}", no, seasonNo));
  return reward ? reward : Get(Format("{0}_{1}", no, DefaultSeasonRewardsNo));
}

}  // namespace Zemlo
