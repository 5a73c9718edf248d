#pragma once

#include <map>
#include <unordered_map>

#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/pickers/ItemPickerSelectionManager.h"

namespace Halvik {

// Maps items to the views that currently show them.
class ItemPickerViewElementsCache {
 public:
  // Returns null if the item is not visible.
  Component* TryGetViewElement(std::uint64_t dataId) const;
  // The mapping is one to one; the latest registration wins.
  void RegisterViewElement(Component& viewElement, std::uint64_t dataId);
  void Clear();

 private:
  std::unordered_map<const Component*, std::uint64_t> _viewElementsToIds;
  std::unordered_map<std::uint64_t, Ref<Component>> _idsToViewElements;
};

// The part of a picker that is independent of the selection state type.
class ItemsPickerBase : public Component {
 public:
  enum class SlotsType { LoopGrid, Slots };

 protected:
  template <class TView>
  void UseViewsOf() {
    _buildSlots = &ItemsPickerBase::BuildSlotsOf<TView>;
  }
  void SetDataProvider(std::shared_ptr<IItemsPickerDataProvider> dataProvider);
  void BuildSlots();

  virtual void SetupSlot(Component& viewElement, std::uint64_t id) = 0;
  virtual void OnDataChanged() = 0;

  ItemPickerViewElementsCache _viewElementsCache;

 private:
  friend struct ItemsPickerBaseType;

  template <class TView>
  void BuildSlotsOf(int count) {
    if (_slotsType == SlotsType::LoopGrid && _slots) {
      _slots->Setup<TView>(count, this, &ItemsPickerBase::OnSetupObject);
    } else if (_slotsType == SlotsType::Slots && _nonVirtualSlots) {
      _nonVirtualSlots->RebuildSlots<TView>(
          count, [this](TView& view, int index) { Show(dynamic_cast<Component&>(view), index); });
    }
  }
  void OnSetupObject(const InfinityGridElement& element);
  void Show(Component& viewElement, int index);

  BoolMultiSwitchProperty _hasAnyItems;
  SlotsType _slotsType = SlotsType::LoopGrid;
  Ref<LoopGridController> _slots;
  Ref<Slots> _nonVirtualSlots;

  std::shared_ptr<IItemsPickerDataProvider> _dataProvider;
  void (ItemsPickerBase::*_buildSlots)(int count) = nullptr;
};

// A list or grid of selectable items. The caller fills each slot view from the item's data, and the view reports
// changes through a callback.
//
//   _friends->Setup<FriendSlot>(_provider, [](const auto& data, FriendSlot& slot, const auto& onStateChanged) {
//     slot.Show(*data.template GetDataAs<Friend>(), data.State, onStateChanged);
//   });
template <class T>
class ItemsPicker : public ItemsPickerBase {
 public:
  using SlotData = PickerSlotData<T>;
  using Items = std::vector<SlotData>;
  using OnStateChanged = std::function<void(std::uint64_t id, const T& newState)>;
  template <class TView>
  using OnUpdateViewElement = std::function<void(const SlotData&, TView&, const OnStateChanged&)>;
  using CanApplyNewState = std::function<bool(std::uint64_t id, const T& oldState, const T& newState)>;
  using SelectionManager = ItemPickerSelectionManagerBase<T>;

  // With a limit of 1, each choice replaces the previous one. May be called again to reset the selection.
  template <class TView>
  void Setup(std::shared_ptr<IItemsPickerDataProvider> dataProvider, OnUpdateViewElement<TView> onUpdateViewElement,
             CanApplyNewState canApplyNewState = nullptr, const Items& initiallySelectedItems = {},
             std::optional<int> distinctSelectedLimit = {}) {
    _selectionManager = GetSelectionManager(distinctSelectedLimit,
                                            [dataProvider](std::uint64_t id) { return dataProvider->GetData(id); });
    _selectionManager->UpdateSelection(initiallySelectedItems);
    _canApplyNewState = std::move(canApplyNewState);
    _onUpdateViewElement = [update = std::move(onUpdateViewElement)](const SlotData& data, Component& viewElement,
                                                                     const OnStateChanged& onStateChanged) {
      update(data, dynamic_cast<TView&>(viewElement), onStateChanged);
    };
    UseViewsOf<TView>();
    SetDataProvider(std::move(dataProvider));
    BuildSlots();
  }
  // Raises no event.
  void UpdateSelection(const Items& itemsToSelect) {
    _selectionManager->UpdateSelection(itemsToSelect);
    BuildSlots();
  }

  Items SelectedItems() const { return _selectionManager ? _selectionManager->SelectedItems() : Items(); }
  // Raised with the new state of each changed item.
  IWeakObservable<SlotData>& SelectedStateChangedEvent() { return _selectedStateChangedEvent; }

 protected:
  virtual std::unique_ptr<SelectionManager> GetSelectionManager(std::optional<int> distinctSelectedLimit,
                                                                typename SelectionManager::GetData getData);

 private:
  void SetupSlot(Component& viewElement, std::uint64_t id) override;
  void OnDataChanged() override;
  void OnSlotSelectionStateChanged(std::uint64_t id, const T& newState);
  void UpdateViewElement(const SlotData& data, Component& viewElement);

  std::unique_ptr<SelectionManager> _selectionManager;
  OnUpdateViewElement<Component> _onUpdateViewElement;
  CanApplyNewState _canApplyNewState;
  WeakEvent<SlotData> _selectedStateChangedEvent;
};

// Each item is either selected or not.
class SingleSelectItemsPicker : public ItemsPicker<bool> {};
// Each item has a selected amount.
class MultiSelectItemsPicker : public ItemsPicker<int> {};
// Each item has a set of selected parts. The limit counts parts.
class GroupedItemsPicker : public ItemsPicker<ElementsSetState> {};

}  // namespace Halvik
