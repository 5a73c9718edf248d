/*
 * Reads the card data attached to shared objects under short string keys, and works out which
 * cards of a set the player owns, lacks or has not seen yet. Static sets supply the card ids, the
 * live player items supply the amounts, and the inventory supplies completion and newness. The
 * three counting overloads all end in the one that takes a deck.
 */
#include "game/cards/core/model/CollectibleExtensions.h"

#include <algorithm>

#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/flow/GameServices.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/model/Root.h"
#include "game/model/chat/ChatEntry.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/session/Setup.h"
#include "parts/core/gifts/Gift.h"

namespace Zemlo {

std::int64_t PlayerExtensions::CollectiblePoints(const Player& player) {
  return player.GetExtensionData<std::int64_t>("cp");
}
std::int64_t PlayerExtensions::CollectiblePointsTotal(const Player& player) {
  return player.GetExtensionData<std::int64_t>("cp_total");
}
std::int64_t PlayerExtensions::CollectibleDuplicatesPoints(const Player& player) {
  return player.GetExtensionData<std::int64_t>("cp_dups");
}

std::int32_t SetupExtensions::BasicItemSendsPerDay(const Setup& setup) {
  return setup.GetExtensionData<std::int32_t>("basic_skin_sends_per_day");
}

std::uint64_t ChatEntryExtensions::RequestedItem(const ChatEntry& entry) {
  return entry.GetExtensionData<std::uint64_t>("sc_id");
}
std::uint64_t ChatEntryExtensions::ItemRequestId(const ChatEntry& entry) {
  return entry.GetExtensionData<std::uint64_t>("req_id");
}
std::uint64_t ChatEntryExtensions::ExchangeEventId(const ChatEntry& entry) {
  return entry.GetExtensionData<std::uint64_t>("ex_id");
}
bool ChatEntryExtensions::IsRequestConsumed(const ChatEntry& entry) {
  // The request id doubles as the flag, so the answer is meaningful only for an entry that is
  // known to be a card request.
  return ItemRequestId(entry) == 0;
}

std::uint64_t GiftsExtensions::CollectibleEventId(const Parts::Gift* gift) {
  return gift == nullptr ? 0 : gift->GetExtensionData<std::uint64_t>("ce_id");
}
std::uint64_t GiftsExtensions::CollectibleSetId(const Parts::Gift* gift) {
  return gift == nullptr ? 0 : gift->GetExtensionData<std::uint64_t>("deck");
}

// Cards without an entry or with an amount of 0 are left out, so a position in the result need not
// match the position in the set.
std::vector<std::shared_ptr<Item>> PlayerItemsExtensions::GetOwnedItems(const PlayerItems& items,
                                                                        const StaticCollectibleDeck& deck) {
  std::vector<std::shared_ptr<Item>> owned;
  for (const std::uint64_t id : deck.GetItemIds()) {
    const auto item = items.Get(id);
    if (item && item->Amount > 0) owned.push_back(item);
  }
  return owned;
}

std::int64_t PlayerItemsExtensions::GetAmount(std::uint64_t cardId) {
  const Root& root = Live();
  const auto card = root.PlayerItems ? root.PlayerItems->Get(cardId) : nullptr;
  // A result of 0 can mean that there are no copies or that the player items are not there yet.
  return card ? card->Amount : 0;
}

bool PlayerInventoryExtensions::IsCollectibleGroupCompleted(const PlayerInventory& inventory, std::uint64_t setId) {
  const auto set = FindCardSet(setId);
  // An unknown set is not completed, but a known set without cards is, because all_of is true for
  // an empty list.
  return set && std::ranges::all_of(set->GetItemIds(), [&](std::uint64_t id) { return inventory.HasItem(id); });
}

// Ownership comes from the live player and newness from the given inventory, so both must belong
// to the same player. Cards are counted, not copies: with three cards owned, one of them already
// seen, the result is 2, however many copies there are.
std::int32_t PlayerInventoryExtensions::GetNewCollectiblesAmount(const PlayerInventory& inventory,
                                                                 const StaticCollectibleDeck* deck) {
  const auto& items = Live().PlayerItems;
  if (deck == nullptr || !items) return 0;
  return static_cast<std::int32_t>(
      std::ranges::count_if(PlayerItemsExtensions::GetOwnedItems(*items, *deck),
                            [&](const auto& item) { return inventory.IsItNewItem(item->Id); }));
}

std::int32_t PlayerInventoryExtensions::GetNewCollectiblesAmount(const PlayerInventory& inventory,
                                                                 std::uint64_t setId) {
  // The pointer is needed only during this call; an unknown set gives null and thus 0.
  return GetNewCollectiblesAmount(inventory, FindCardSet(setId).get());
}

// Sums over the sets, so a new card that belongs to two sets would count twice.
std::int32_t PlayerInventoryExtensions::GetNewCollectiblesAmount(const PlayerInventory& inventory) {
  std::int32_t amount = 0;
  for (const auto& set : CollectiblesDataProvider::StaticCollectibleDecks().GetAllCollectibleSets())
    amount += GetNewCollectiblesAmount(inventory, set.get());
  return amount;
}

}  // namespace Zemlo
