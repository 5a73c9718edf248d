#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace Parts {
class Gift;
}

// What the server adds to shared data objects for the cards, and what the cards ask of the inventory.

namespace Zemlo {

class ChatEntry;
class Item;
class Player;
class PlayerInventory;
class PlayerItems;
class Setup;
class StaticCollectibleDeck;

namespace PlayerExtensions {

std::int64_t CollectiblePoints(const Player& player);
std::int64_t CollectiblePointsTotal(const Player& player);
std::int64_t CollectibleDuplicatesPoints(const Player& player);  // the stars that pay for card chests

}  // namespace PlayerExtensions

namespace SetupExtensions {

std::int32_t BasicItemSendsPerDay(const Setup& setup);

}  // namespace SetupExtensions

// A request for a card in the chat.
namespace ChatEntryExtensions {

std::uint64_t RequestedItem(const ChatEntry& entry);
std::uint64_t ItemRequestId(const ChatEntry& entry);
std::uint64_t ExchangeEventId(const ChatEntry& entry);  // 0: none
bool IsRequestConsumed(const ChatEntry& entry);         // somebody has sent the card

}  // namespace ChatEntryExtensions

// The gift may be null. Both return 0 for other gifts.
namespace GiftsExtensions {

std::uint64_t CollectibleEventId(const Parts::Gift* gift);
std::uint64_t CollectibleSetId(const Parts::Gift* gift);

}  // namespace GiftsExtensions

namespace PlayerItemsExtensions {

// The player's cards of the set, in its order.
std::vector<std::shared_ptr<Item>> GetOwnedItems(const PlayerItems& items, const StaticCollectibleDeck& deck);
// How many copies of the card the logged-in player has.
std::int64_t GetAmount(std::uint64_t cardId);

}  // namespace PlayerItemsExtensions

namespace PlayerInventoryExtensions {

bool IsCollectibleGroupCompleted(const PlayerInventory& inventory, std::uint64_t setId);

// How many cards the player has but has not seen yet: of a set, which may be null, or of all sets.
std::int32_t GetNewCollectiblesAmount(const PlayerInventory& inventory, const StaticCollectibleDeck* deck);
std::int32_t GetNewCollectiblesAmount(const PlayerInventory& inventory, std::uint64_t setId);
std::int32_t GetNewCollectiblesAmount(const PlayerInventory& inventory);

}  // namespace PlayerInventoryExtensions

}  // namespace Zemlo
