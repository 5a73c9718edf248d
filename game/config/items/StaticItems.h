#pragma once

#include <map>
#include <optional>
#include <vector>

#include "framework/staticdata/LazyMap.h"
#include "game/config/items/StaticItem.h"

namespace Zemlo {

class StaticItems : public LazyMap<std::uint64_t, StaticItem>, public IStaticItems {
 public:
  using Ids = std::vector<std::uint64_t>;

  using LazyMap::LazyMap;

  std::shared_ptr<StaticItem> GetItem(std::uint64_t id) const { return Get(id); }
  // The returned ids may include items that have since been deleted.
  Ids GetItems(std::int32_t quality);
  Ids GetItems(ItemType type);
  std::vector<std::shared_ptr<StaticItem>> GetAllByQuality(std::int32_t quality);

  Ids GetCookingRecipes() override;
  std::optional<std::uint64_t> GetCollectibleJokerItemId();
  // Returns the items that represent gems, energy and experience.
  std::map<std::uint64_t, ItemType> GetWrappedResourcesData();

 protected:
  std::shared_ptr<IStaticItem> FindItem(std::uint64_t id) const override { return Get(id); }
  void ClearCachedData() override { _hasCache = false; }

 private:
  void CacheItems();

  IndexData<std::uint64_t, std::int32_t>& _qualityIndex = AddIndex<std::int32_t>("QualityIndex");
  IndexData<std::uint64_t, ItemType>& _itemTypeIndex = AddIndex<ItemType>("ItemTypeIndex");

  // Used for recipes and for data without index columns.
  bool _hasCache = false;
  std::map<std::int32_t, Ids> _byQuality;
  std::map<ItemType, Ids> _byType;
};

}  // namespace Zemlo
