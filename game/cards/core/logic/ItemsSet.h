#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/WeakEvent.h"

namespace Zemlo {

struct ItemSlotData {
  std::optional<std::uint64_t> ItemId;
  std::int32_t Index = 0;

  bool IsEmpty() const { return !ItemId; }
};

// A fixed number of slots that the player fills with cards.
class ItemsSet {
 public:
  ItemsSet(std::uint32_t setSize, const std::vector<std::uint64_t>& initialItems, std::shared_ptr<ILogger> logger);

  const std::vector<ItemSlotData>& SelectedItemsData() const { return _selectedItemsData; }
  const ItemSlotData& GetItemAtIndex(std::int32_t index) const;  // throws std::out_of_range

  // Log a warning and do nothing if there is no such slot. Adding the item 0 empties the slot.
  void AddItem(std::uint64_t itemId, std::int32_t index);
  void RemoveItem(std::int32_t index);

  // Raised with the new content of a slot.
  WeakEvent<ItemSlotData> SetDataChanged;

 private:
  bool HasSlot(std::int32_t index) const { return index >= 0 && index < std::ssize(_selectedItemsData); }
  void SetItem(std::optional<std::uint64_t> itemId, std::int32_t index);

  std::vector<ItemSlotData> _selectedItemsData;
  const std::shared_ptr<ILogger> _logger;
};

}  // namespace Zemlo
