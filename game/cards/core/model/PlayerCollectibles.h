#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Map.h"
#include "game/config/items/Item.h"

namespace Zemlo {

// The cards of one player.
class PlayerCollectibleItems : public Array<Item> {
 public:
  std::int64_t Key = 0;  // player id
  void SetKey(std::int64_t key) { Key = key; }
};

// The cards of the players whose albums were requested. The logged-in player's cards are in PlayerItems.
class PlayerCollectibles : public Map<std::int64_t, PlayerCollectibleItems> {
 public:
  using Items = std::vector<std::shared_ptr<Item>>;

  // Both return an empty list for an unknown player.
  Items GetPlayerCollectibles(std::int64_t playerId) const;
  std::vector<std::uint64_t> GetPlayerOwnedCollectibles(std::int64_t playerId) const;  // card ids
};

// Who already has the card that PlayerGetValidItemsReceiversMessage asked about, and who may receive it.
class CardItemOwners : public Array<std::int64_t> {};
class CardItemReceivers : public Array<std::int64_t> {};

}  // namespace Zemlo
