/*
 * Connects a data provider, a selection manager and the views of the slots. Building the slots
 * fetches a new list and passes its size to the slot container; each slot shown then finds its
 * item by index, is filled from the current selection state and is recorded in the cache. A view
 * reports a new state through its callback, which changes the selection, updates the views found
 * in the cache and raises an event for each changed item. When the data changes, the old selection
 * is applied again and the differences are raised as events.
 */
#include "framework/ui/pickers/ItemsPicker.h"

#include "engine/base/Type.h"
#include "framework/ui/base/WhileAlive.h"

namespace Halvik {

ENUM_AS(PickerSlotsNames, ItemsPickerBase::SlotsType, LoopGrid, Slots);

TYPE(ItemsPickerBase, Component) {
  Field("_hasAnyItems", &ItemsPickerBase::_hasAnyItems);
  Field("_slotsType", &ItemsPickerBase::_slotsType);
  Field("_slots", &ItemsPickerBase::_slots).Unless("_nonVirtualSlots").ListOf<Component>();
  Field("_nonVirtualSlots", &ItemsPickerBase::_nonVirtualSlots).Optional().ListOf<Component>();
}
TYPE(SingleSelectItemsPicker, ItemsPickerBase) {}
TYPE(MultiSelectItemsPicker, ItemsPickerBase) {}
TYPE(GroupedItemsPicker, ItemsPickerBase) {}

Component* ItemPickerViewElementsCache::TryGetViewElement(std::uint64_t dataId) const {
  const auto found = _idsToViewElements.find(dataId);
  return found == _idsToViewElements.end() ? nullptr : found->second.Get();
}

void ItemPickerViewElementsCache::RegisterViewElement(Component& viewElement, std::uint64_t dataId) {
  const auto [shown, isNew] = _viewElementsToIds.try_emplace(&viewElement, dataId);
  if (!isNew) _idsToViewElements.erase(std::exchange(shown->second, dataId));
  _idsToViewElements.insert_or_assign(dataId, &viewElement);
}

void ItemPickerViewElementsCache::Clear() {
  _viewElementsToIds.clear();
  _idsToViewElements.clear();
}

void ItemsPickerBase::SetDataProvider(std::shared_ptr<IItemsPickerDataProvider> dataProvider) {
  // A picker can be set up again, and without this the previous provider's changes would still
  // reach it. The new provider must not be null, as it is used at once.
  if (_dataProvider) _dataProvider->DataChangedEvent().Unsubscribe(this, &ItemsPickerBase::OnDataChanged);
  _dataProvider = std::move(dataProvider);
  _dataProvider->DataChangedEvent().Subscribe(this, &ItemsPickerBase::OnDataChanged);
}

void ItemsPickerBase::BuildSlots() {
  _viewElementsCache.Clear();
  // GetData also rebuilds the list that Show reads through GetDataAt, so it must run before the
  // slots are built.
  const auto count = static_cast<int>(_dataProvider->GetData().size());
  _hasAnyItems = count > 0;
  (this->*_buildSlots)(count);
}

void ItemsPickerBase::OnSetupObject(const InfinityGridElement& element) {
  if (element.Behaviour) Show(*element.Behaviour, element.Index);
}

void ItemsPickerBase::Show(Component& viewElement, int index) {
  // The index must lie within the list built last, because the item is used without a null check.
  const std::uint64_t id = _dataProvider->GetDataAt(index)->GetId();
  SetupSlot(viewElement, id);
  _viewElementsCache.RegisterViewElement(viewElement, id);
}

template <class T>
auto ItemsPicker<T>::GetSelectionManager(std::optional<int> distinctSelectedLimit,
                                         typename SelectionManager::GetData getData)
    -> std::unique_ptr<SelectionManager> {
  using Manager = std::conditional_t<std::is_same_v<T, ElementsSetState>, GroupedItemsPickerSelectionManager,
                                     BasicItemPickerSelectionManager<T>>;
  return std::make_unique<Manager>(distinctSelectedLimit, std::move(getData));
}

template <class T>
void ItemsPicker<T>::SetupSlot(Component& viewElement, std::uint64_t id) {
  UpdateViewElement(_selectionManager->GetSelectionState(id), viewElement);
}

template <class T>
void ItemsPicker<T>::UpdateViewElement(const SlotData& data, Component& viewElement) {
  _onUpdateViewElement(data, viewElement, WhileAlive(this, [this](std::uint64_t id, const T& newState) {
                         OnSlotSelectionStateChanged(id, newState);
                       }));
}

template <class T>
void ItemsPicker<T>::OnSlotSelectionStateChanged(std::uint64_t id, const T& newState) {
  const T current = _selectionManager->GetSelectionState(id).State;
  if (newState == current) return;
  // A refused state leaves the selection untouched and raises no event.
  if (_canApplyNewState && !_canApplyNewState(id, current, newState)) return;
  // The manager has finished its changes before the first event, so handlers see the final
  // selection. With a limit of 1 and A selected, choosing B updates and reports B as selected,
  // then A as unselected.
  for (SlotData& changed : _selectionManager->ChangeSelectionState(id, newState)) {
    Component* viewElement = _viewElementsCache.TryGetViewElement(changed.Id());
    // An item without a view still raises its event; its slot reads the current state when it is
    // next shown.
    if (viewElement != nullptr) UpdateViewElement(changed, *viewElement);
    _selectedStateChangedEvent.Raise(changed);
  }
}

template <class T>
void ItemsPicker<T>::OnDataChanged() {
  // A copy is needed for the comparison below, since the next call replaces the selection. That
  // call also rebuilds the slots.
  const Items before = SelectedItems();
  UpdateSelection(before);
  for (const SlotData& item : before) {
    const T now = _selectionManager->GetSelectionState(item.Id()).State;
    // Uses the old slot data because an item that has left the provider now yields a null item
    // with id 0. Its listeners still receive the real id, with the default state.
    if (now != item.State) _selectedStateChangedEvent.Raise(item.CreateUpdated(now));
  }
}

template class ItemsPicker<bool>;
template class ItemsPicker<int>;
template class ItemsPicker<ElementsSetState>;

}  // namespace Halvik
