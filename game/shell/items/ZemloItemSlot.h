#pragma once

#include "parts/view/widgets/GameViews.h"

namespace Zemlo {

class ItemSpawner;

// Lets features that do not depend on the game show rewards with the game's views.
class ZemloItemSlot : public GenericItemSlot {
 public:
  void Setup(const std::shared_ptr<IItemConfig>& reward) override;

 private:
  friend struct ZemloItemSlotType;
  Ref<ItemSpawner> _itemSpawner;
};

}  // namespace Zemlo
