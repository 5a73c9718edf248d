#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Bridge.h"
#include "game/shell/settings/PlayerExtensions.h"

namespace Zemlo {

// How a player has changed in the last 30 days.
class PlayerStatisticsData : public Bridge {
 public:
  Primitive<std::int32_t> Level;
  Primitive<std::int32_t> LinePoints;
  Primitive<std::int32_t> CardPoints;
  Primitive<std::int32_t> Activity;
  Primitive<std::int32_t> ActivityDiff;
};

// The statistics that the server adds to the records of all players: Player, PlayerInfo and GuildMember. Missing values
// are 0, as are those of a null record.
namespace PlayerExtensions {

inline std::shared_ptr<PlayerStatisticsData> GetStats(const Bridge* player) {
  return player == nullptr ? nullptr : player->GetExtensionData<std::shared_ptr<PlayerStatisticsData>>("d30");
}
inline std::int32_t GoalsCount(const Bridge* player) {  // the total of the line points
  return player == nullptr ? 0 : player->GetExtensionData<std::int32_t>(GOALS_COUNT_KEY);
}
inline std::int64_t CollectiblePointsTotal(const Bridge* player) {
  return player == nullptr ? 0 : player->GetExtensionData<std::int64_t>("cp_total");
}

}  // namespace PlayerExtensions

}  // namespace Zemlo
