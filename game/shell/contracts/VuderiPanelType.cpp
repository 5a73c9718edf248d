/*
 * Lists the names of the product's own panels for the ENUM macro, in the header's order from 0 to
 * 10.
 */
#include "game/shell/contracts/VuderiPanelType.h"

#include "engine/base/Enum.h"

namespace Zemlo {

ENUM(VuderiPanelType, TutorialCritPenalty, DribbleCritAttack, HomePanelTraining, PenaltyShot, TakeOverCrit,
     ReversedPassCrit, ReversedPassAttack, LongPassCrit, WheelOfFortune, HomePanelTutorialWithoutGuild,
     HomePanelTrainingTutorialWithoutGuild);

}  // namespace Zemlo
