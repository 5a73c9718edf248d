#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "framework/ui/pickers/ItemsPicker.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/cards/core/autofill/CollectiblesAutoFiller.h"

namespace Zemlo {

// One group of duplicates from which the player chooses. While it is off, its selection does not count but is kept.
class DuplicatesForExchangeSection : public Component {
 public:
  using Items = MultiSelectItemsPicker::Items;

  void Setup(std::shared_ptr<IItemsPickerDataProvider> dataProvider,
             MultiSelectItemsPicker::CanApplyNewState canApplyNewState, std::function<void()> onPickerSelectionChanged,
             std::function<bool()> canToggleSection);

  bool IsActive() const { return _isActive; }
  bool IsEmpty() const { return _cardIds.empty(); }
  Items SelectedItems() const { return _isActive ? _itemPicker->SelectedItems() : Items(); }
  std::int64_t SelectedPoints() const { return PointsOf(SelectedItems()); }
  void UpdateSelection(const Items& slots = {});

  // Counts the copies that the player has now.
  CollectiblesAutoFiller AutoFiller() const { return CollectiblesAutoFiller(_cardIds); }

  static std::int64_t PointsOf(const Items& slots);  // in stars

 private:
  friend struct DuplicatesForExchangeSectionType;

  void OnSelectionChanged();
  void ToggleSection();

  Ref<MultiSelectItemsPicker> _itemPicker;
  BoolMultiSwitchProperty _isActive;
  bool _startActive = true;
  BoolMultiSwitchProperty _anySelected;

  std::vector<std::uint64_t> _cardIds;
  std::function<void()> _onPickerSelectionChanged;
  std::function<bool()> _canToggleSection;
};

}  // namespace Zemlo
