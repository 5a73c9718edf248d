/*
 * Hands the enumerators to the ENUM macro in the order of their declared values.
 */
#include "game/events/hitthree/HitThreePanelType.h"

#include "engine/base/Enum.h"

namespace Zemlo {

ENUM(HitThreePanelType, HitThreeEventPopup, HitThreeEventFinishedPopup, HitThreeEventSummaryPopup, HitThreeEventPanel,
     HitThreeEventGlobalSummaryPopup);

}  // namespace Zemlo
