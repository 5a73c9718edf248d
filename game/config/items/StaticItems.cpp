/*
 * Finds item ids by quality or type, through the remote indexes if there are some, or else through
 * two maps filled in one pass over all items. Clearing the cache only resets a flag, and the next
 * lookup that needs the maps rebuilds them.
 */
#include "game/config/items/StaticItems.h"

#include "framework/core/Services.h"

namespace Zemlo {

StaticItems::Ids StaticItems::GetItems(std::int32_t quality) {
  if (RemoteIndexCount().value_or(0) > 0) return _qualityIndex.TryGetIndexToKeys(quality);
  CacheItems();
  // A quality without items gets an empty list.
  return _byQuality[quality];
}
StaticItems::Ids StaticItems::GetItems(ItemType type) {
  if (RemoteIndexCount().value_or(0) > 0) return _itemTypeIndex.TryGetIndexToKeys(type);
  CacheItems();
  return _byType[type];
}

StaticItems::Ids StaticItems::GetCookingRecipes() {
  // Uses the local map even if remote indexes exist, so the first call goes through all items.
  CacheItems();
  return _byType[ItemType::CookingRecipe];
}

void StaticItems::CacheItems() {
  if (std::exchange(_hasCache, true)) return;
  // A rebuild appends to the lists, so old ids would otherwise appear twice.
  _byQuality.clear();
  _byType.clear();
  for (const auto& item : GetAll()) {
    _byQuality[item->Quality].push_back(item->Key);
    _byType[item->Type].push_back(item->Key);
  }
}

std::vector<std::shared_ptr<StaticItem>> StaticItems::GetAllByQuality(std::int32_t quality) {
  std::vector<std::shared_ptr<StaticItem>> items;
  for (std::uint64_t id : GetItems(quality)) {
    if (const auto& item = Get(id)) items.push_back(item);
  }
  return items;
}

std::optional<std::uint64_t> StaticItems::GetCollectibleJokerItemId() {
  for (std::uint64_t id : GetItems(ItemType::JokerCard)) {
    // Takes the first id that still has an item behind it.
    if (id != 0 && Get(id)) return id;
  }
  Services::Log()->Warning("No joker item defined");
  return std::nullopt;
}

std::map<std::uint64_t, ItemType> StaticItems::GetWrappedResourcesData() {
  std::map<std::uint64_t, ItemType> resources;
  for (ItemType type : {ItemType::Gems, ItemType::Energy, ItemType::Xp}) {
    for (std::uint64_t id : GetItems(type)) resources[id] = type;
  }
  return resources;
}

}  // namespace Zemlo
