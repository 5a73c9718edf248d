#pragma once

#include <cstdint>

namespace Zemlo {

// The panels of the lottery events. See PanelType.
enum class LotteryEventsPanelType : std::int32_t {
  LotteryEvent = 0,
  LotteryEventInfo = 1,
  LotteryEventKeysOffers = 2,
  LotteryEventStageRewards = 3,
  LotteryEventRules = 4,
  LotteryEventFinished = 5,
  LotteryEventRankingPanel = 6,
  LotteryEventRankingRewards = 7,
  LotteryEventRankingRewardsClaim = 8,
};

}  // namespace Zemlo
