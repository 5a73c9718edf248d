/*
 * Narrows the card groups of a picker by exchange option and by the number of owned copies. Both
 * filters hand the group's KeepOnly a test for a single card, and OwnedCollectiblesFilter raises
 * its event when a setting really changes, so that listeners can filter again.
 */
#include "game/cards/views/pickers/CollectiblesFilters.h"

#include "engine/base/Type.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

TYPE(OwnedCollectiblesFilter, Component) {
  Field("_filterOwned", &OwnedCollectiblesFilter::_filterOwned);
  Handler("ToggleFilter", &OwnedCollectiblesFilter::ToggleFilter);
}

GroupedCollectibleData::GroupedCollectibleData(std::uint64_t collectibleSetId) : CollectibleSetId(collectibleSetId) {
  // An unknown set leaves the group without cards.
  if (const auto set = FindCardSet(collectibleSetId)) {
    _collectibleIds = set->GetItemIds();
  }
}

namespace {

bool HasExchangeOption(std::uint64_t cardId, ExchangeOption option) {
  const auto card = FindStaticItem(cardId);
  // A card without static data matches no option.
  return card && StaticItemExtensions::ExchangeOption(*card) == option;
}

}  // namespace

bool ExchangeEventSendFilter::Apply(const GroupedCollectibleData& group) const {
  return !group.KeepOnly([this](std::uint64_t id) {
    // Requires a second copy, so that one remains after sending.
    return HasExchangeOption(id, _exchangeOption) && PlayerItemsExtensions::GetAmount(id) > 1;
  });
}

void OwnedCollectiblesFilter::SetExchangeOption(ExchangeOption option) {
  // The option is unset at first and equals no value then, so the first call raises the event.
  if (_exchangeOption == option) return;
  _exchangeOption = option;
  _filterChangedEvent.Raise();
}

void OwnedCollectiblesFilter::ToggleFilter(bool isOn) {
  // Stores the new value and compares the old one, so repeating the same state raises nothing.
  if (std::exchange(_filterOwned, isOn) != isOn) _filterChangedEvent.Raise();
}

bool OwnedCollectiblesFilter::Apply(const GroupedCollectibleData& group) const {
  return !group.KeepOnly([this](std::uint64_t id) {
    // Until an option is set, cards of every option pass this test. With the toggle on, a card
    // with 0 copies stays and one with 1 copy goes; with it off, both stay.
    if (_exchangeOption && !HasExchangeOption(id, *_exchangeOption)) return false;
    return !_filterOwned || PlayerItemsExtensions::GetAmount(id) < 1;
  });
}

}  // namespace Zemlo
