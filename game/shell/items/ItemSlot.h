#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/config/items/ItemType.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/RewardConfigs.h"

namespace Engine {
class Label;
}
namespace Parts {
class AssetImageLoader;
}

namespace Zemlo {

class ItemSpawner;
class StaticItem;

// The definition of an item, or of the item that a config stands for. Null if there is none.
std::shared_ptr<StaticItem> FindStaticItem(std::uint64_t id);
std::shared_ptr<StaticItem> FindStaticItem(const IItemConfig& config);

// An item of the inventory with its amount. Hidden while the item is unknown.
class ItemSlot : public ItemBase {
 public:
  bool IsValid(const IItemConfig& config) const override;
  void Setup(IItemConfig& config) override;

 private:
  friend struct ItemSlotType;
  static std::string AmountText(const ItemConfig* config, const StaticItem* item);

  Ref<AssetImageLoader> _icon;
  Ref<Label> _amount;
  std::vector<ItemType> _validItemTypes;  // empty: all
};

// An item that stands for a skin, which the server picks when the item is first shown.
class PredefinedItemSlot : public ItemBase {
 public:
  bool IsValid(const IItemConfig& config) const override;
  void Setup(IItemConfig& config) override;

 private:
  friend struct PredefinedItemSlotType;
  std::uint64_t PickedItem() const;  // 0 until the server has picked one
  void ShowPickedItem();

  BoolMultiSwitchProperty _isLoading;
  Ref<ItemSpawner> _itemSlot;
  std::shared_ptr<ItemConfig> _itemConfig;
};

}  // namespace Zemlo
