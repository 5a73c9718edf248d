/*
 * Lists the values of BossEventPanelType for the ENUM macro, in declaration order.
 */
#include "game/events/boss/BossEventPanelType.h"

#include "engine/base/Enum.h"

namespace Zemlo {

ENUM(BossEventPanelType, None, BossEventBattle, BossEventRanking, BossEventReward, BossEventCritAttack, EventInfo,
     EventInfoSkirmishReminder);

}  // namespace Zemlo
