/*
 * Lists the values of CollectiblesPanelType for the engine's enum support. The names must match
 * the enumerators, so adding, renaming or removing one means changing this list too.
 */
#include "game/shell/contracts/CollectiblesPanelType.h"

#include "engine/base/Enum.h"

namespace Zemlo {

// Names that differ only in the ending _CE, such as SelectFriendPanel and SelectFriendPanel_CE,
// are separate values.
ENUM(CollectiblesPanelType, CollectiblePreview, CollectiblesClaim, CollectiblesEventInfoPopup, CollectiblesHub,
     CollectiblePointsExchangePanel, CollectiblesSetFinishedPopup, CollectiblesRequestedPanel, SelectFriendPanel,
     CollectiblesSent, SelectCollectiblesForSend, CollectiblesHubPreview, CollectiblesSetViewPanel,
     SelectDuplicatesForExchangePanel, CollectiblesRequestPanel, SelectCollectibleForEventRequestPanel,
     SelectCollectibleForEventSendPanel, ExchangeEventPopup, JokerExchange, JokerExchangeConfirm, JokerRewardsPopup,
     JokerReceivedPanel, SelectFriendPanel_CE, ExchangeEventPopup_CE, SelectCollectibleForExchangeEventRequest_CE,
     SelectCollectibleForExchangeEventSend_CE, EventCollectibleSetViewPanel);

}  // namespace Zemlo
