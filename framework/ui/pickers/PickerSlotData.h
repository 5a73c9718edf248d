#pragma once

#include <algorithm>
#include <iterator>
#include <utility>

#include "framework/ui/pickers/IItemsPickerDataProvider.h"

namespace Halvik {

// A picker item with its selection state: a flag, an amount or a set of parts. The default state means unselected.
template <class T>
class PickerSlotData {
 public:
  PickerSlotData() = default;
  PickerSlotData(IdentifiablePtr data, T state) : State(std::move(state)), _data(std::move(data)) {}

  T State{};

  std::uint64_t Id() const { return _data ? _data->GetId() : 0; }
  // Returns null if the item is not a TData.
  template <class TData>
  std::shared_ptr<TData> GetDataAs() const {
    return std::dynamic_pointer_cast<TData>(_data);
  }
  PickerSlotData CreateUpdated(T state) const { return {_data, std::move(state)}; }

 private:
  IdentifiablePtr _data;
};

// The chosen parts of an item.
class ElementsSetState {
 public:
  using Ids = std::set<std::uint64_t>;

  ElementsSetState() = default;
  explicit ElementsSetState(Ids selected) : _selectedData(std::move(selected)) {}

  const Ids& Data() const { return _selectedData; }
  bool operator==(const ElementsSetState&) const = default;

  struct Diff {
    std::vector<std::uint64_t> Added;    // in this state but not in `other`
    std::vector<std::uint64_t> Removed;  // in `other` but not in this state
  };
  Diff GetDiff(const ElementsSetState& other) const {
    Diff diff;
    std::ranges::set_difference(_selectedData, other._selectedData, std::back_inserter(diff.Added));
    std::ranges::set_difference(other._selectedData, _selectedData, std::back_inserter(diff.Removed));
    return diff;
  }

 private:
  Ids _selectedData;
};

}  // namespace Halvik
