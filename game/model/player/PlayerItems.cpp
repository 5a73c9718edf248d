/*
 * Answers questions about the player's items along two paths. Get uses an index by static item id,
 * built on first use and dropped when the items change. The queries by type walk the whole map
 * through ForEachKnown, which pairs each item with its static definition and leaves each query
 * only to filter and collect.
 */
#include "game/model/player/PlayerItems.h"

#include "engine/math/Saturated.h"
#include "game/config/items/StaticItems.h"

namespace Zemlo {

std::shared_ptr<Item> PlayerItems::Get(std::uint64_t staticItemId) const {
  // An empty index means it has not been built since the last change. With emplace the first item
  // found for a static id stays, and later ones with the same id are ignored.
  if (_byStaticId.empty()) {
    for (const auto& [key, item] : Value()) {
      if (item) _byStaticId.emplace(item->Id, item);
    }
  }
  const auto found = _byStaticId.find(staticItemId);
  return found == _byStaticId.end() ? nullptr : found->second;
}

std::vector<std::shared_ptr<IPlayerItem>> PlayerItems::GetAllItems() const {
  std::vector<std::shared_ptr<IPlayerItem>> items;
  for (const auto& [key, item] : Value()) {
    if (item) items.push_back(item);
  }
  return items;
}

// The index holds shared pointers of its own, so it has to go together with the map; otherwise Get
// would still return the removed items.
void PlayerItems::Clear() {
  _byStaticId.clear();
  Map::Clear();
}

template <class F>
void PlayerItems::ForEachKnown(const StaticItems* items, F&& visit) const {
  // With null static data the visitor never runs, so the queries return 0 or an empty container.
  if (items == nullptr) return;
  for (const auto& [key, item] : Value()) {
    const std::shared_ptr<StaticItem> known = item ? items->GetItem(item->Id) : nullptr;
    if (known) visit(item, known);
  }
}

std::int64_t PlayerItems::GetAmount(const StaticItems* items, ItemType type) const {
  std::int64_t sum = 0;
  ForEachKnown(items, [&](const auto& item, const auto& known) {
    // Amounts of 0 or less are skipped so that they cannot lower the total: 5, -2 and 3 give 8.
    // AddSaturated replaces a plain +=, whose signed overflow would be undefined.
    if (known->Type == type && item->Amount > 0) AddSaturated(sum, item->Amount);
  });
  return sum;
}

std::map<std::uint64_t, std::int64_t> PlayerItems::GetAmountsByIds(const StaticItems* items, ItemType type) const {
  std::map<std::uint64_t, std::int64_t> amounts;
  ForEachKnown(items, [&](const auto& item, const auto& known) {
    // Unlike GetAmount, this keeps amounts of 0 and below. If two entries share a static id, the
    // one visited later replaces the earlier amount.
    if (known->Type == type) amounts[item->Id] = item->Amount;
  });
  return amounts;
}

PlayerItems::Items PlayerItems::GetAll(const StaticItems* items, PlayerGender) const {
  Items all;
  ForEachKnown(items, [&](const auto& item, const auto&) { all.push_back(item); });
  return all;
}

PlayerItems::Items PlayerItems::GetAll(const StaticItems* items, ItemType type) const {
  Items all;
  ForEachKnown(items, [&](const auto& item, const auto& known) {
    if (known->Type == type) all.push_back(item);
  });
  return all;
}

// Returns definitions, not the player's own items. A definition appears once per matching map
// entry, so it can repeat.
std::vector<std::shared_ptr<StaticItem>> PlayerItems::GetAllStaticItems(const StaticItems* items, ItemType type) const {
  std::vector<std::shared_ptr<StaticItem>> all;
  ForEachKnown(items, [&](const auto&, const auto& known) {
    if (known->Type == type) all.push_back(known);
  });
  return all;
}

}  // namespace Zemlo
