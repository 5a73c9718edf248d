/*
 * Turns the full item list that a subclass returns into a filtered vector and an id map, which are
 * rebuilt together so that lookups by index and by id agree. Asking for the whole list forces a
 * rebuild, an id lookup builds just when nothing has been built yet, and an index lookup returns
 * null until then. A filter change rebuilds before the data event is raised, so handlers already
 * find the new list.
 */
#pragma once

#include <concepts>
#include <unordered_map>
#include <utility>

#include "framework/ui/pickers/IItemsPickerDataProvider.h"

namespace Halvik {

// Base class of data providers, with an optional filter.
template <std::derived_from<IIdentifiable> TData>
class ItemPickerDataProviderBase : public Tracked, public IItemsPickerDataProvider {
 public:
  using Filter = std::shared_ptr<IItemPickerDataFilter<TData>>;

  explicit ItemPickerDataProviderBase(Filter filter = nullptr) : _filter(std::move(filter)) {
    if (_filter) _filter->FilterChangedEvent().Subscribe(this, &ItemPickerDataProviderBase::OnFilterChanged);
  }

  IWeakObservable<>& DataChangedEvent() override { return _dataChangedEvent; }
  std::vector<IdentifiablePtr> GetData() override {
    UpdateData();
    return *_data;
  }
  IdentifiablePtr GetData(std::uint64_t id) override {
    if (!_data) UpdateData();
    const auto found = _dataById.find(id);
    return found == _dataById.end() ? nullptr : found->second;
  }
  IdentifiablePtr GetDataAt(int index) const override {
    return _data ? _data->at(static_cast<std::size_t>(index)) : nullptr;
  }

 protected:
  // Returns all items, unfiltered, in display order.
  virtual std::vector<std::shared_ptr<TData>> GetDataInternal() = 0;

 private:
  void UpdateData() {
    _data.emplace();
    _dataById.clear();
    for (std::shared_ptr<TData>& item : GetDataInternal()) {
      if (_filter && _filter->Apply(*item)) continue;
      // Must run before the move below, which leaves the item pointer empty. If two items share an
      // id, the map keeps the first.
      _dataById.emplace(item->GetId(), item);
      _data->push_back(std::move(item));
    }
  }
  void OnFilterChanged() {
    UpdateData();
    _dataChangedEvent.Raise();
  }

  const Filter _filter;
  std::optional<std::vector<IdentifiablePtr>> _data;  // built on first use
  std::unordered_map<std::uint64_t, IdentifiablePtr> _dataById;
  WeakEvent<> _dataChangedEvent;
};

}  // namespace Halvik
