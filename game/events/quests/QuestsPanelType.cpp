/*
 * Registers the quest panels' names, in their enum's order.
 */
#include "game/events/quests/QuestsPanelType.h"

#include "engine/base/Enum.h"

namespace Zemlo {

ENUM(QuestsPanelType, QuestsPanel, QuestsInfoPopup, QuestsNewbiesPanel);

}  // namespace Zemlo
