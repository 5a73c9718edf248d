/*
 * Reads the cards stored for a player out of the map and returns them as plain lists, where the id
 * list is built from the filtered item list. The static members tie the types to their data keys.
 */
#include "game/cards/core/model/PlayerCollectibles.h"

#include "framework/data/RootMembers.h"

namespace Zemlo {

static const Data::RootMember<PlayerCollectibles> PlayerCollectiblesMember("player_cards");
static const Data::RootMember<CardItemOwners> CardItemOwnersMember("card_owners");
static const Data::RootMember<CardItemReceivers> CardItemReceiversMember("card_receivers");

PlayerCollectibles::Items PlayerCollectibles::GetPlayerCollectibles(std::int64_t playerId) const {
  Items items;
  const auto held = Get(playerId);
  if (!held) return items;
  for (const auto& item : held->Value()) {
    // Null entries are dropped here, so GetPlayerOwnedCollectibles can dereference the items
    // without a check.
    if (item) items.push_back(item);
  }
  return items;
}

std::vector<std::uint64_t> PlayerCollectibles::GetPlayerOwnedCollectibles(std::int64_t playerId) const {
  std::vector<std::uint64_t> ids;
  for (const auto& item : GetPlayerCollectibles(playerId)) ids.push_back(item->Id);
  return ids;
}

}  // namespace Zemlo
