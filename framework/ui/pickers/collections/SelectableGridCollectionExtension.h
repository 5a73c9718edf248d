/*
 * Keeps the selection of a collection and pushes it to the slots. A collection setup first empties
 * the slot list and the selection, and then each compatible slot is registered and given a state
 * source and a click action. A click comes back through that action, changes the selected items,
 * refreshes the registered slots and raises the change event last. Selection set from code takes
 * the shorter path through Select, which refreshes the slots but raises no event. State is looked
 * up by item, not by slot.
 */
#pragma once

#include <algorithm>

#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/pickers/collections/GridCollection.h"

namespace Halvik {

// Adds single or multiple selection to a collection. Each setup clears the selection.
template <class T>
class SelectableGridCollectionExtension : public GridCollectionExtensionBase<T> {
 public:
  using Slot = SelectableGridCollectionSlot<T>;
  using ItemPtr = std::shared_ptr<T>;
  using Items = std::vector<ItemPtr>;
  struct SelectionChange {
    ItemPtr Item;
    bool IsSelected;
  };

  SelectableGridCollectionExtension() { static_cast<void>(IsRegistered); }

  const ItemPtr& SelectedItem() const { return _selectedItem; }  // the first selected item
  const Items& SelectedItems() const { return _selectedItems; }
  Slot* SelectedSlot() const { return _selectedSlot.Get(); }  // single selection only
  IWeakObservable<SelectionChange>& SelectedSlotChangedEvent() { return _selectedSlotChangedEvent; }

  void SetSelectedItem(const ItemPtr& item) { Select({item}); }
  void SetSelectedItems(const Items& items) { Select(items); }
  void ClearSelection() { Select({}); }

  virtual void RefreshSlots() {
    for (const Ref<Slot>& slot : _registeredSlots) {
      if (slot) slot->SetIsSelected(GetSelectionState(slot->Item()));
    }
  }

 protected:
  // The slots set up since the collection's last setup.
  const std::vector<Ref<Slot>>& RegisteredSlots() const { return _registeredSlots; }

  void InitializeInternal() override {
    // The first handler empties _registeredSlots and the second fills it again as the items are
    // set up.
    this->ItemsCollection().BeforeSetupEvent().Subscribe(this, &SelectableGridCollectionExtension::OnBeforeSetup);
    this->ItemsCollection().SetupGridItemEvent().Subscribe(this, &SelectableGridCollectionExtension::OnSetupGridItem);
  }

 private:
  struct Table : TypeBuilder<SelectableGridCollectionExtension> {
    explicit Table(Type& type) : TypeBuilder<SelectableGridCollectionExtension>(type) {}
    void Build() { this->Field("_multipleSelection", &SelectableGridCollectionExtension::_multipleSelection); }
  };
  static inline const TypeRegistration IsRegistered =
      RegisterType<SelectableGridCollectionExtension, Component, Table>();

  bool IsSelected(const ItemPtr& item) const { return std::ranges::find(_selectedItems, item) != _selectedItems.end(); }

  // With A and B in _selectedItems and A at the front, multiple selection reports both as
  // Selected, but single selection reports A alone. Without a selected item the result is Neutral
  // for whatever item is asked about.
  SelectedState GetSelectionState(const ItemPtr& item) const {
    if (!_selectedItem) return SelectedState::Neutral;
    const bool isSelected = _multipleSelection ? IsSelected(item) : item == _selectedItem;
    return isSelected ? SelectedState::Selected : SelectedState::NotSelected;
  }

  void Select(const Items& items) {
    _selectedItems = items;
    _selectedItem = items.empty() ? nullptr : items.front();
    RefreshSlots();
  }

  void OnBeforeSetup() {
    // The slots are dropped first, so the refresh inside ClearSelection does not touch slots of
    // the previous setup.
    _registeredSlots.clear();
    ClearSelection();
  }

  void OnSetupGridItem(typename BasicGridCollection<T>::GridItem& shown) {
    auto* slot = dynamic_cast<Slot*>(shown.ItemSlot.Get());
    if (slot == nullptr) return;
    // The source captures the item, so it answers for the item given here and must be replaced
    // when the slot gets another one.
    slot->SetupSelectable([self = Ref(this), item = shown.Item] {
      return self ? self->GetSelectionState(item) : SelectedState::Neutral;
    });
    // SetupSelectable only stores the source, so the first state has to be pushed here.
    slot->SetIsSelected(GetSelectionState(shown.Item));
    slot->SetItemSelectedAction(WhileAlive(this, [this](Slot* chosen) { ItemSlotSelectedAction(*chosen); }));
    // A slot that is set up again for another item is already listed and must not be added twice.
    if (std::ranges::find(_registeredSlots, Ref(slot)) == _registeredSlots.end()) _registeredSlots.emplace_back(slot);
  }

  void ItemSlotSelectedAction(Slot& slot) {
    const ItemPtr item = slot.Item();
    // A click toggles: choosing a selected item deselects it. This must be worked out before the
    // list is cleared below.
    const bool isSelected = _multipleSelection ? !IsSelected(item) : item != _selectedItem;
    if (!_multipleSelection) {
      _selectedItems.clear();
      _selectedSlot = isSelected ? &slot : nullptr;
    }
    if (isSelected) {
      _selectedItems.push_back(item);
    } else {
      std::erase(_selectedItems, item);
    }
    // In multiple selection, deselecting the front item moves this to the next one: [A, B] without
    // A gives B. Once the list is empty, the slots return to Neutral.
    _selectedItem = _selectedItems.empty() ? nullptr : _selectedItems.front();
    RefreshSlots();
    _selectedSlotChangedEvent.Raise(SelectionChange{item, isSelected});
  }

  bool _multipleSelection = false;

  ItemPtr _selectedItem;
  Ref<Slot> _selectedSlot;
  Items _selectedItems;
  std::vector<Ref<Slot>> _registeredSlots;
  WeakEvent<SelectionChange> _selectedSlotChangedEvent;
};

}  // namespace Halvik
