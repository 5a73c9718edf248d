/*
 * Shows whether a card is new, or how many cards of a set are. Setup stores the id and Refresh
 * works from it alone, so a refresh can be repeated without a new setup.
 */
#include "game/cards/views/card/CollectibleBadges.h"

#include "engine/ui/graphic/Label.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/model/player/PlayerItems.h"

namespace Zemlo {

TYPE(NewCollectiblesMark, Component) {
  Field("_switch", &NewCollectiblesMark::_switch);
}
TYPE(CollectibleBadge, NewCollectiblesMark) {}
TYPE(CollectiblesSetBadge, NewCollectiblesMark) {
  Field("_label", &CollectiblesSetBadge::_label);
}

void CollectibleBadge::Setup(std::uint64_t cardId) {
  _cardId = cardId;
  Refresh();
}

void CollectibleBadge::Refresh() {
  // A card that the player no longer holds gets no mark, even if it still counts as new.
  _switch->SetState(_cardId != 0 && PlayerItemsExtensions::GetAmount(_cardId) > 0 &&
                    GameServices::Game()->PlayerInventory->IsItNewItem(_cardId));
}

void CollectiblesSetBadge::Setup(std::uint64_t setId) {
  _setId = setId;
  Refresh();
}

void CollectiblesSetBadge::Refresh() {
  const PlayerInventory& inventory = *GameServices::Game()->PlayerInventory;
  // Id 0 means no set and gives 0, which switches the mark off.
  const std::int32_t count = _setId == 0 ? 0 : PlayerInventoryExtensions::GetNewCollectiblesAmount(inventory, _setId);
  _switch->SetState(count > 0);
  _label->SetText(std::to_string(count));
}

}  // namespace Zemlo
