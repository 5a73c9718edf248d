/*
 * Registers the enumerators' names with the engine's enum support.
 */
#include "game/shop/chests/ChestsPanelType.h"

#include "engine/base/Enum.h"

namespace Zemlo {

ENUM(ChestsPanelType, ChestOpeningPanel, ChestPreviewPanel, ChestRewardsPreview);

}  // namespace Zemlo
