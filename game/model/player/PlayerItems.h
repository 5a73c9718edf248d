/*
 * Holds the player's items under their map keys and offers them both as concrete Item pointers
 * and, through IPlayerInventory, as IPlayerItem pointers. Static data is passed into each query by
 * type and not stored, so this class keeps no pointer to it. The one piece of derived state is the
 * lookup index, which the update and clear hooks discard.
 */
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "framework/data/Map.h"
#include "game/config/items/Item.h"
#include "game/config/items/ItemType.h"
#include "parts/core/contracts/PlayerContracts.h"

namespace Zemlo {

class StaticItem;
class StaticItems;

// The player's items. Queries that take StaticItems skip items missing from the static data.
class PlayerItems : public Map<std::uint64_t, Item>, public IPlayerInventory {
 public:
  using Items = std::vector<std::shared_ptr<Item>>;

  // Looks up by static item id, not by map key.
  std::shared_ptr<Item> Get(std::uint64_t staticItemId) const;
  std::shared_ptr<IPlayerItem> GetItem(std::uint64_t staticItemId) const override { return Get(staticItemId); }
  std::vector<std::shared_ptr<IPlayerItem>> GetAllItems() const override;

  std::int64_t GetAmount(const StaticItems* items, ItemType type) const;
  std::map<std::uint64_t, std::int64_t> GetAmountsByIds(const StaticItems* items, ItemType type) const;
  Items GetAll(const StaticItems* items, PlayerGender gender) const;
  Items GetAll(const StaticItems* items, ItemType type) const;
  std::vector<std::shared_ptr<StaticItem>> GetAllStaticItems(const StaticItems* items, ItemType type) const;

  void Clear() override;

 protected:
  // An update may add, replace or remove items, so the index is dropped here and rebuilt by the
  // next Get.
  void OnUpdate() override { _byStaticId.clear(); }

 private:
  // The body is in the .cpp file, so this template can be used only from there.
  template <class F>
  void ForEachKnown(const StaticItems* items, F&& visit) const;

  // Mutable because the const Get fills it. Two lookups running at once on the same object could
  // therefore both write to it.
  mutable std::unordered_map<std::uint64_t, std::shared_ptr<Item>> _byStaticId;
};

}  // namespace Zemlo
