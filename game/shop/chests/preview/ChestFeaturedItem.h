#pragma once

#include <functional>
#include <memory>

#include "framework/ui/switches/MultiSwitch.h"

namespace Zemlo {

class ItemSlot;
class StaticItem;

// One of the items that a chest is advertised with. A tap marks or unmarks it.
class ChestFeaturedItem : public Component {
 public:
  // Hidden if `item` is null.
  void Setup(std::shared_ptr<StaticItem> item, bool isSelected, std::function<void(ChestFeaturedItem&)> onSelected);
  void ChangeSelectedState(bool isSelected) { _selected->SetState(isSelected); }

  std::shared_ptr<StaticItem> Item;

 private:
  friend struct ChestFeaturedItemType;

  void Select();

  Ref<MultiSwitch> _selected;
  Ref<ItemSlot> _slot;
  std::function<void(ChestFeaturedItem&)> _onSelected;
};

}  // namespace Zemlo
