/*
 * Offers the cards that may be requested and sends the request for the chosen one. The picker is
 * limited to one card, and its change event keeps the confirm switch in step with the selection.
 * SelectedCard is the one source for both the switch and the request, with 0 meaning that nothing
 * is chosen.
 */
#include "framework/net/SendRequest.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/views/pickers/CardSetsPicker.h"
#include "game/cards/views/pickers/CollectiblesDataProviders.h"
#include "game/cards/views/pickers/CollectiblesFilters.h"
#include "game/flow/GameServices.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Lets the player choose a card to ask the guild for.
class CollectiblesRequestPanel : public GamePanel {
  friend struct CollectiblesRequestPanelType;

  void OnEnable() override {
    _ownedCollectiblesFilter->SetExchangeOption(ExchangeOption::FreeExchange);
    _collectiblesPicker->SelectedStateChangedEvent().Subscribe(this, &CollectiblesRequestPanel::ShowIfValid);
    CardSetsPicker::Setup(*_collectiblesPicker,
                          std::make_shared<RequestableCollectiblesDataProvider>(_ownedCollectiblesFilter->AsFilter()),
                          /*limit=*/1);
    // Sets the switch for the starting selection, without relying on an event from the picker.
    ShowIfValid();
  }
  void OnDisable() override {
    // Undoes the subscription of OnEnable, which is made anew whenever the panel is enabled.
    _collectiblesPicker->SelectedStateChangedEvent().Unsubscribe(this, &CollectiblesRequestPanel::ShowIfValid);
  }

  std::uint64_t SelectedCard() const {
    const auto cards = CardSetsPicker::SelectedCards(*_collectiblesPicker);
    // With a limit of one, the first card is the whole selection.
    return cards.empty() ? 0 : cards.front();
  }
  void ShowIfValid() { _requestIsValidSwitch->SetState(SelectedCard() != 0); }

  void RequestCard() {
    const std::uint64_t card = SelectedCard();
    if (card == 0) return;
    SendRequest<Messages::CardsRequestItemMessage>(card);
    // The panel closes at once, without waiting for the reply.
    Close();
  }

  Ref<GroupedItemsPicker> _collectiblesPicker;
  Ref<MultiSwitch> _requestIsValidSwitch;
  Ref<OwnedCollectiblesFilter> _ownedCollectiblesFilter;
};

TYPE(CollectiblesRequestPanel, GamePanel) {
  Field("_collectiblesPicker", &CollectiblesRequestPanel::_collectiblesPicker);
  Field("_requestIsValidSwitch", &CollectiblesRequestPanel::_requestIsValidSwitch);
  Field("_ownedCollectiblesFilter", &CollectiblesRequestPanel::_ownedCollectiblesFilter);
  Handler("RequestCard", &CollectiblesRequestPanel::RequestCard);
}

}  // namespace Zemlo
