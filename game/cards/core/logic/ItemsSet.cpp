/*
 * Keeps a fixed row of slots, each with an index equal to its position, and tells listeners when
 * the content of a slot really changes. AddItem and RemoveItem check the index and then share
 * SetItem, which compares, stores and raises the event. A bad index throws on reading but is only
 * logged on writing.
 */
#include "game/cards/core/logic/ItemsSet.h"

#include <stdexcept>

#include "engine/base/Format.h"

namespace Zemlo {

ItemsSet::ItemsSet(std::uint32_t setSize, const std::vector<std::uint64_t>& initialItems,
                   std::shared_ptr<ILogger> logger)
    : _selectedItemsData(setSize), _logger(std::move(logger)) {
  // With a setSize of 3 and two initial items, slot 2 stays empty; initial items beyond setSize
  // are ignored.
  for (std::size_t at = 0; at < setSize; ++at) {
    _selectedItemsData[at].Index = static_cast<std::int32_t>(at);
    if (at < initialItems.size()) _selectedItemsData[at].ItemId = initialItems[at];
  }
}

const ItemSlotData& ItemsSet::GetItemAtIndex(std::int32_t index) const {
  if (HasSlot(index)) return _selectedItemsData[static_cast<std::size_t>(index)];
  const std::string error = Format("Tried to access item but index was outside of items set bounds: {0}", index);
  _logger->Error(error);
  throw std::out_of_range(error);
}

void ItemsSet::AddItem(std::uint64_t itemId, std::int32_t index) {
  if (!HasSlot(index)) {
    _logger->Warning(Format("Tried to add item but index was outside of items set bounds: {0}", index));
    return;
  }
  SetItem(itemId == 0 ? std::nullopt : std::optional(itemId), index);
}

void ItemsSet::RemoveItem(std::int32_t index) {
  if (!HasSlot(index)) {
    _logger->Warning(Format("Tried to remove item but index was outside of items set bounds: {0}", index));
    return;
  }
  SetItem(std::nullopt, index);
}

void ItemsSet::SetItem(std::optional<std::uint64_t> itemId, std::int32_t index) {
  ItemSlotData& slot = _selectedItemsData[static_cast<std::size_t>(index)];
  // The new value is stored before the event, so listeners already see it in the set. Storing what
  // is already there raises nothing.
  if (std::exchange(slot.ItemId, itemId) == itemId) return;
  ItemSlotData changed = slot;  // a listener may change the set
  SetDataChanged.Raise(changed);
}

}  // namespace Zemlo
