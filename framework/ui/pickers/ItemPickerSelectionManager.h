#pragma once

#include <functional>
#include <optional>

#include "framework/data/KeyTable.h"
#include "framework/ui/pickers/PickerSlotData.h"

namespace Halvik {

// Tracks a picker's selection in order. Exceeding the limit deselects the oldest choice.
template <class T>
class ItemPickerSelectionManagerBase {
 public:
  using SlotData = PickerSlotData<T>;
  using Items = std::vector<SlotData>;
  using GetData = std::function<IdentifiablePtr(std::uint64_t id)>;  // returns null for a removed item
  using Limit = std::optional<int>;

  explicit ItemPickerSelectionManagerBase(GetData getDataDelegate) : _getDataDelegate(std::move(getDataDelegate)) {}
  virtual ~ItemPickerSelectionManagerBase() = default;

  Items SelectedItems() const {
    Items items;
    for (const auto& [id, item] : _selectedItems) items.push_back(item);
    return items;
  }
  SlotData GetSelectionState(std::uint64_t id) const {
    const SlotData* selected = _selectedItems.Find(id);
    return selected == nullptr ? SlotData(_getDataDelegate(id), {}) : *selected;
  }

  // Replaces the selection, skipping items that no longer exist or exceed the limit.
  virtual void UpdateSelection(const Items& items) = 0;
  // Returns every item whose state changed.
  virtual Items ChangeSelectionState(std::uint64_t id, const T& newState) = 0;

 protected:
  KeyTable<std::uint64_t, SlotData> _selectedItems;
  const GetData _getDataDelegate;
};

// For single-value states (bool or int). The limit counts items.
template <class T>
class BasicItemPickerSelectionManager final : public ItemPickerSelectionManagerBase<T> {
 public:
  using Base = ItemPickerSelectionManagerBase<T>;
  using typename Base::GetData;
  using typename Base::Items;
  using typename Base::Limit;
  using typename Base::SlotData;

  BasicItemPickerSelectionManager(Limit distinctSelectedLimit, GetData getDataDelegate)
      : Base(std::move(getDataDelegate)), _distinctSelectedLimit(distinctSelectedLimit) {}

  void UpdateSelection(const Items& items) override;
  Items ChangeSelectionState(std::uint64_t id, const T& newState) override;

 private:
  void Add(const SlotData& item);
  bool Remove(std::uint64_t id);

  const Limit _distinctSelectedLimit;
  std::vector<std::uint64_t> _selectedItemsOrder;
};

// For items with selectable parts. The limit counts parts across all items.
class GroupedItemsPickerSelectionManager final : public ItemPickerSelectionManagerBase<ElementsSetState> {
 public:
  GroupedItemsPickerSelectionManager(Limit distinctSelectedLimit, GetData getDataDelegate)
      : ItemPickerSelectionManagerBase(std::move(getDataDelegate)), _distinctSelectedLimit(distinctSelectedLimit) {}

  void UpdateSelection(const Items& items) override;
  Items ChangeSelectionState(std::uint64_t id, const ElementsSetState& newState) override;

 private:
  struct IdSubIdPair {
    std::uint64_t Id = 0;
    std::uint64_t SubId = 0;
    bool operator==(const IdSubIdPair&) const = default;
  };

  void Add(std::uint64_t id, std::uint64_t subId);
  bool Remove(IdSubIdPair element);
  std::set<std::uint64_t> RemoveOldest(std::size_t count);

  const Limit _distinctSelectedLimit;
  std::vector<IdSubIdPair> _selectedItemsOrder;
};

}  // namespace Halvik
