/*
 * Keeps the card chosen for one side of an exchange and draws it when it changes. Setup and
 * RemoveCollectible both go through SetId, which decides whether listeners are told. Disabling the
 * slot clears _initialized, so the next Setup is silent.
 */
#include "game/cards/exchange/ExchangeEventCollectibleSlot.h"

#include "game/cards/views/card/CollectibleBehaviour.h"

namespace Zemlo {

TYPE(ExchangeEventCollectibleSlot, Component) {
  Field("_isEmpty", &ExchangeEventCollectibleSlot::_isEmpty);
  Field("_isLocked", &ExchangeEventCollectibleSlot::_isLocked);
  Field("_collectible", &ExchangeEventCollectibleSlot::_collectible);
  Field("_renderReplace", &ExchangeEventCollectibleSlot::_renderReplace).Optional();
  Handler("RemoveCollectible", &ExchangeEventCollectibleSlot::RemoveCollectible);
}

void ExchangeEventCollectibleSlot::Setup(CardId id, bool isLocked) {
  SetId(id);
  // Draws the card even if the id is unchanged, a case in which SetId skips the drawing.
  if (!_initialized) Redraw();
  _isLocked = isLocked;
  _initialized = true;
}

void ExchangeEventCollectibleSlot::SetId(CardId id) {
  const bool isChanged = std::exchange(_selectedCollectibleId, id) != id;
  // Set before the early return, so that a first Setup without a card updates the switch too.
  _isEmpty = !id;
  if (!isChanged) return;
  Redraw();
  if (_initialized) _collectibleChangedEvent.Raise();
}

void ExchangeEventCollectibleSlot::RemoveCollectible() {
  if (!_isLocked) SetId({});
}

void ExchangeEventCollectibleSlot::Redraw() {
  if (_selectedCollectibleId) {
    CollectibleBehaviour::CollectibleConfig card(*_selectedCollectibleId, 1);
    _collectible->Setup(card);
  }
  if (_renderReplace) _renderReplace->Refresh();
}

}  // namespace Zemlo
