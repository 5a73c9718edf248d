/*
 * Lists the panel enumerators for the ENUM macro in the order of their values, 0 to 8.
 */
#include "game/events/lottery/LotteryEventsPanelType.h"

#include "engine/base/Enum.h"

namespace Zemlo {

ENUM(LotteryEventsPanelType, LotteryEvent, LotteryEventInfo, LotteryEventKeysOffers, LotteryEventStageRewards,
     LotteryEventRules, LotteryEventFinished, LotteryEventRankingPanel, LotteryEventRankingRewards,
     LotteryEventRankingRewardsClaim);

}  // namespace Zemlo
