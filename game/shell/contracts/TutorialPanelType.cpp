/*
 * Lists the names of the tutorial panels for the ENUM macro, in the header's order from 0 to 7.
 */
#include "game/shell/contracts/TutorialPanelType.h"

#include "engine/base/Enum.h"

namespace Zemlo {

ENUM(TutorialPanelType, None, TrainingRankingPanel, TrainingBattleSummaryPanel, TrainingPanel, HeroCreationPanel,
     TutorialBoxMessageCompleted, TutorialBoxMessage, TutorialBoxMessageBattleGoals);

}  // namespace Zemlo
