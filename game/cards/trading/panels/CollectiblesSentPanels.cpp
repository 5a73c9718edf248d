/*
 * Registers two panels that add nothing to the summary panel but a type of their own.
 */
#include "game/cards/views/rewards/CollectiblesSummaryPanel.h"

namespace Zemlo {

class CollectiblesRequestedPanel : public CollectiblesSummaryPanel {};
class CollectiblesSentPanel : public CollectiblesSummaryPanel {};

TYPE(CollectiblesRequestedPanel, CollectiblesSummaryPanel) {}
TYPE(CollectiblesSentPanel, CollectiblesSummaryPanel) {}

}  // namespace Zemlo
