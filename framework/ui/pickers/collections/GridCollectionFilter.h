/*
 * Filters a list by options that are chosen in a selectable grid. SetSelectedItems sends a choice
 * to the grid, while an enabled filter copies the grid's selection back whenever the grid reports
 * a change, then notifies its own listeners. Spawned must be filled before a choice is set,
 * because the given options are matched against it.
 */
#pragma once

#include "framework/ui/pickers/collections/SelectableGridCollectionExtension.h"

namespace Halvik {

// Filters a list before a collection shows it.
template <class T>
class GenericFilterBase : public Component {
 public:
  IWeakObservable<>& SelectedFiltersChangedEvent() { return _selectedFiltersChangedEvent; }
  virtual void Spawn() = 0;
  virtual void ApplyFilters(std::vector<std::shared_ptr<T>>& items) = 0;

 protected:
  WeakEvent<> _selectedFiltersChangedEvent;
};

struct FilterConfig {
  virtual ~FilterConfig() = default;
};

// A filter whose options are shown as a selectable collection.
template <std::derived_from<FilterConfig> TConfig, class TType>
class FilterBase : public GenericFilterBase<TType> {
 public:
  using Option = std::shared_ptr<TConfig>;
  using Options = std::vector<Option>;

  // Selects the spawned options that equal the given ones.
  void SetSelectedItems(const Options& options) {
    Options shown;
    for (const Option& option : options) {
      const auto found =
          std::ranges::find_if(Spawned, [&](const Option& spawned) { return option && Equals(*option, *spawned); });
      // Selected holds the spawned instances, not the caller's equal copies. A null or unmatched
      // option becomes null and keeps its position.
      shown.push_back(found == Spawned.end() ? nullptr : *found);
    }
    Selected = std::move(shown);
    SelectableGrid().SetSelectedItems(Selected);
  }

  Options Spawned;
  Options Selected;

 protected:
  virtual GridCollectionBase<TConfig>& Grid() = 0;
  virtual SelectableGridCollectionExtension<TConfig>& SelectableGrid() = 0;
  virtual bool Equals(const TConfig& first, const TConfig& second) const = 0;

  // A subclass that overrides this or OnDisable must call the base version, or the subscription is
  // lost or left behind.
  void OnEnable() override {
    SelectableGrid().SelectedSlotChangedEvent().Subscribe(
        this, &FilterBase::SelectableGridExtensionOnSelectedFilterChangedEvent);
  }
  void OnDisable() override {
    SelectableGrid().SelectedSlotChangedEvent().Unsubscribe(
        this, &FilterBase::SelectableGridExtensionOnSelectedFilterChangedEvent);
  }
  virtual void SelectableGridExtensionOnSelectedFilterChangedEvent() {
    // Updated before the event so that listeners reading Selected see the new choice.
    Selected = SelectableGrid().SelectedItems();
    this->_selectedFiltersChangedEvent.Raise();
  }
};

}  // namespace Halvik
