/*
 * Declares the entries of an item picker. The base class holds the selected state, the switches
 * and the owner's callback, and leaves to its subclasses whether an entry is new and what
 * selecting it does. BasicItemLookElement answers both from the player's inventory.
 */
#pragma once

#include <functional>
#include <memory>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/rewards/RewardConfigs.h"

namespace Zemlo {

class ItemSlot;
class PlayerInventory;
class StaticItem;

// A selectable entry of an item picker.
class ItemLookElement : public Component {
 public:
  bool IsSelected() const { return _isSelected; }
  // Does not call the owner's callback; only Select does.
  void SetSelected(bool isSelected);
  void Select();

  virtual bool IsNew() const = 0;

 protected:
  virtual void OnSelectedInternal() = 0;
  // Calls the virtual methods above, so a subclass must have stored its item before.
  void Setup(bool isSelected, bool isActive, std::function<void()> onSelected);

 private:
  friend struct ItemLookElementType;

  Ref<MultiSwitch> _selectedSwitch;
  Ref<MultiSwitch> _isNew;
  Ref<MultiSwitch> _isActive;
  std::function<void()> _onSelected;
  bool _isSelected = false;
};

// An item of the inventory. Selecting it marks it as seen.
class BasicItemLookElement : public ItemLookElement {
 public:
  using ItemLookElement::Setup;
  // Hidden while `item` is null.
  void Setup(const std::shared_ptr<StaticItem>& item, bool isSelected, std::function<void()> onSelected, bool isActive);
  // `itemConfig` must not be null, while `item` may be. The other overload ends here too, so
  // overriding this one covers both.
  virtual void Setup(const std::shared_ptr<ItemConfig>& itemConfig, const std::shared_ptr<StaticItem>& item,
                     bool isSelected, std::function<void()> onSelected, bool isActive);

  bool IsNew() const override;
  virtual std::uint64_t SkinId() const;

  // Null for an empty entry, whose SkinId is then 0.
  std::shared_ptr<StaticItem> Item;

 protected:
  void OnSelectedInternal() override;

 private:
  friend struct BasicItemLookElementType;
  static PlayerInventory* Inventory();

  Ref<ItemSlot> _slot;
  std::shared_ptr<ItemConfig> _itemConfig;
};

}  // namespace Zemlo
