/*
 * Declares an editor for a set of chosen cards, made of a picker, a row of preview slots and one
 * active slot. Setup receives the selection and the card ids that may go into it. The selection is
 * held through a shared_ptr, so the panel that made it and the editor can work on one object. A
 * preview slot keeps its own slot data and selected state, apart from that selection.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "framework/ui/pickers/ItemsPicker.h"
#include "game/cards/core/logic/ItemsSet.h"
#include "game/config/rewards/Items.h"

namespace Zemlo {

class BasicItemLookElement;
class StaticItem;

// A place for a card that the player gives away.
class CollectiblesSetEditorSlot : public Component {
 public:
  using OnButtonClickedAction = std::function<void(CollectiblesSetEditorSlot& slot)>;

  // The callback receives the slot itself, so one handler can serve several slots.
  void Setup(const ItemSlotData& itemSlotData, OnButtonClickedAction onButtonClickedAction);
  void SetupUI(const ItemSlotData& itemSlotData);

  const ItemSlotData& Data() const { return _data; }
  bool Selected() const { return _selected; }
  void SetSelected(bool isSelected);

 private:
  friend struct CollectiblesSetEditorSlotType;
  void OnButtonClicked();

  Ref<ItemBase> _itemSlot;
  Ref<MultiSwitch> _isEmptySwitch;
  Ref<MultiSwitch> _isSelectedSwitch;

  // Held by value, while Data() returns a reference to it. A caller that needs the state from
  // before a later change must copy it.
  ItemSlotData _data;
  bool _selected = false;
  OnButtonClickedAction _onButtonClickedAction;
};

// Fills the slots of a selection with the player's duplicates. The next card goes into the active slot, which is always
// an empty one.
class CollectiblesSetEditor : public Component {
 public:
  using AllowedCollectibles = std::optional<std::set<std::uint64_t>>;  // nullopt: all

  void Setup(std::shared_ptr<ItemsSet> selectedData, AllowedCollectibles allowedCollectibles);

  const std::shared_ptr<ItemsSet>& SelectedCollectibles() const { return _selectedData; }
  const Ref<CollectiblesSetEditorSlot>& ActiveSlot() const { return _activeSlot; }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct CollectiblesSetEditorType;
  using PickerSlot = SingleSelectItemsPicker::SlotData;

  // No set at all allows every card, but an empty set allows none. With the set {5}, card 5 passes
  // and card 7 does not.
  bool IsAllowed(std::uint64_t cardId) const { return !_allowedCollectibles || _allowedCollectibles->contains(cardId); }
  void SetupPreview();
  void SetupPicker();
  SingleSelectItemsPicker::Items SelectedItems() const;
  void OnUpdateViewElement(const PickerSlot& slotData, BasicItemLookElement& viewElement,
                           const SingleSelectItemsPicker::OnStateChanged& onSelected) const;
  bool CanChangeSelectionState(std::uint64_t id, bool oldState, bool newState) const;
  void OnPickerSelectedStateChangedEvent(const PickerSlot& entry);
  void OnPreviewSlotClicked(CollectiblesSetEditorSlot& slot);
  void OnItemsSetDataChanged(const ItemSlotData& changed);
  CollectiblesSetEditorSlot* FindNextActiveSlot() const;
  void SetActiveSlot(CollectiblesSetEditorSlot* slot);

  Ref<SingleSelectItemsPicker> _collectiblesPicker;
  Ref<Slots> _selectedCollectiblesPreview;
  std::string _notAllowedTranslationTag;  // why the receiver cannot get a card

  std::vector<Ref<CollectiblesSetEditorSlot>> _spawnedSlots;
  Ref<CollectiblesSetEditorSlot> _activeSlot;
  std::shared_ptr<ItemsSet> _selectedData;
  AllowedCollectibles _allowedCollectibles;
};

}  // namespace Zemlo
