/*
 * Runs a picker limited to one card and hands the choice to a callback. OnSetup fills the picker
 * with the filter that the subclass supplies, and the selection event keeps the switch up to date
 * while the panel is enabled. Apply and Close both end in CloseWith, which passes on the chosen
 * card or an empty optional.
 */
#include "game/cards/exchange/SelectCollectibleForEventPanel.h"

#include "game/cards/views/pickers/CardSetsPicker.h"
#include "game/cards/views/pickers/CollectiblesDataProviders.h"
#include "game/cards/views/pickers/CollectiblesFilters.h"

namespace Zemlo {

void SelectCollectibleForEventPanel::OnEnable() {
  _collectiblesPicker->SelectedStateChangedEvent().Subscribe(this, &SelectCollectibleForEventPanel::ShowIfSelected);
}

void SelectCollectibleForEventPanel::OnDisable() {
  // Mirrors OnEnable, so that a panel enabled again is not subscribed twice.
  _collectiblesPicker->SelectedStateChangedEvent().Unsubscribe(this, &SelectCollectibleForEventPanel::ShowIfSelected);
}

void SelectCollectibleForEventPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  _onClosed = config.OnClosed;
  _exchangeOption = ExchangeOptionExtensions::FromExchangeEventType(config.ExchangeEventType);
  CardSetsPicker::Setup(*_collectiblesPicker,
                        std::make_shared<ExchangeEventItemsDataProvider>(GetPickerFilter(config.ExchangeEventType)),
                        /*limit=*/1);
  // Sets the switch for the state right after the setup, without relying on the picker to raise
  // its event for it.
  ShowIfSelected();
}

void SelectCollectibleForEventPanel::ShowIfSelected() {
  _collectibleSelected->SetState(!CardSetsPicker::SelectedCards(*_collectiblesPicker).empty());
}

void SelectCollectibleForEventPanel::Apply() {
  const auto cards = CardSetsPicker::SelectedCards(*_collectiblesPicker);
  // Without a selection the panel stays open. The limit of 1 makes the front card the whole
  // choice.
  if (!cards.empty()) CloseWith(cards.front());
}

// What is shown next would close together with this panel if it came first.
void SelectCollectibleForEventPanel::CloseWith(std::optional<std::uint64_t> cardId) {
  // Emptying the field before anything else makes the callback run at most once per setup: a
  // second close, even one made from inside the callback, finds nothing to call.
  const auto onClosed = std::exchange(_onClosed, nullptr);
  ConfiguredPanel::Close();
  if (onClosed) onClosed(cardId);
}

CollectibleGroupsFilter SelectCollectibleForEventRequestPanel::GetPickerFilter(ExchangeEventType exchangeEventType) {
  // The filter is an optional field, so null is a regular result and the data provider then gets
  // no filter.
  if (!_ownedCollectiblesFilter) return nullptr;
  // Set again on each setup, or the filter would keep the option of the event type used before.
  _ownedCollectiblesFilter->SetExchangeOption(ExchangeOptionExtensions::FromExchangeEventType(exchangeEventType));
  return _ownedCollectiblesFilter->AsFilter();
}

CollectibleGroupsFilter SelectCollectibleForEventSendPanel::GetPickerFilter(ExchangeEventType exchangeEventType) {
  return std::make_shared<ExchangeEventSendFilter>(exchangeEventType);
}

// The variants for card events differ only in their templates.
class SelectCollectibleForExchangeEventRequestPanelCE : public SelectCollectibleForEventRequestPanel {};
class SelectCollectiblesForExchangeEventSendPanelCE : public SelectCollectibleForEventSendPanel {};

TYPE(SelectCollectibleForEventPanel, GamePanel) {
  Field("_collectiblesPicker", &SelectCollectibleForEventPanel::_collectiblesPicker);
  Field("_collectibleSelected", &SelectCollectibleForEventPanel::_collectibleSelected);
  Field("_exchangeOption", &SelectCollectibleForEventPanel::_exchangeOption);
  Handler("Apply", &SelectCollectibleForEventPanel::Apply);
}
TYPE(SelectCollectibleForEventRequestPanel, SelectCollectibleForEventPanel) {
  Field("_ownedCollectiblesFilter", &SelectCollectibleForEventRequestPanel::_ownedCollectiblesFilter).Optional();
}
TYPE(SelectCollectibleForEventSendPanel, SelectCollectibleForEventPanel) {}
TYPE(SelectCollectibleForExchangeEventRequestPanelCE, SelectCollectibleForEventRequestPanel) {}
TYPE(SelectCollectiblesForExchangeEventSendPanelCE, SelectCollectibleForEventSendPanel) {}

}  // namespace Zemlo
