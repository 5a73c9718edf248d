/*
 * Looks up the definition of an exchange event and opens the panel in which a friend is chosen for
 * a card. The choice goes back to the caller through the callback in the panel's config.
 */
#include "game/cards/exchange/ExchangeEventUtils.h"

#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/trading/panels/SelectFriendPanel.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

std::shared_ptr<StaticExchangeEvent> ExchangeEventUtils::GetDefinition(std::uint64_t exchangeEventId) {
  return CollectiblesDataProvider::StaticExchangeEvents().GetOrDefault(exchangeEventId);
}

void ExchangeEventUtils::ShowReceivers(ExchangeEventType exchangeEventType, std::uint64_t cardId,
                                       std::function<void(std::int64_t playerId)> onClosed) {
  // Both looks of the panel take the same config type, so the event type affects just which panel
  // is shown.
  const auto config = std::make_shared<SelectFriendPanelCEConfig>();
  config->ExchangeEventType = exchangeEventType;
  config->ItemId = cardId;
  // The parameter is this function's own copy and is not needed again, so it can be moved.
  config->OnClosed = std::move(onClosed);
  PanelsManager::Show(SelectByExchangeEventType(exchangeEventType, CollectiblesPanelType::SelectFriendPanel,
                                                CollectiblesPanelType::SelectFriendPanel_CE),
                      config);
}

}  // namespace Zemlo
