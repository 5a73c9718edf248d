/*
 * Counts how many different cards of a set a player owns, using the inventory for the logged-in
 * player and the album data for others.
 */
#include "game/cards/views/set/CollectibleSetProgress.h"

#include <algorithm>

#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/model/PlayerCollectibles.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerInventory.h"

namespace Zemlo {

CollectibleSetProgress::CollectibleSetProgress(std::int64_t playerId, std::uint64_t setId) {
  const auto set = FindCardSet(setId);
  if (!set) return;
  const std::vector<std::uint64_t> cards = set->GetItemIds();
  // An empty set keeps the default size. A size of 0 would make ProgressValue divide by zero and
  // IsCompleted true.
  if (!cards.empty()) _size = static_cast<std::int32_t>(cards.size());
  if (playerId == MyPlayerId()) {
    _uniqueCollected = GameServices::Game()->PlayerInventory->GetAmountOfItemsPlayerOwn(cards);
  } else if (const auto albums = CollectiblesDataProvider::PlayerCollectibles()) {
    const std::vector<std::uint64_t> owned = albums->GetPlayerOwnedCollectibles(playerId);
    // Counts the set's cards, not the owned ones, so duplicates and cards of other sets don't
    // matter. For cards 1, 2, 3 and owned 2, 2, 3, 9 the result is 2.
    _uniqueCollected = static_cast<std::int32_t>(
        std::ranges::count_if(cards, [&](std::uint64_t id) { return std::ranges::count(owned, id) > 0; }));
  }
}

}  // namespace Zemlo
