#pragma once

#include "framework/ui/lists/slots/Slots.h"

namespace Engine {
class GridGroup;
}

namespace Halvik {

// A grid of slots whose incomplete row is shown by a separate Slots component, for example to center it.
class GridSlotsWithFallbackRow : public Slots {
 public:
  enum class SlotsOrder {
    GridBeforeFallback,  // the incomplete row holds the last entries
    GridAfterFallback,   // the incomplete row holds the first entries
  };

  void DestroySlots() override;

 protected:
  void Rebuild(const SlotType& type, int count, SlotAction setupSlot) override;
  void ForEach(FunctionRef<void(Component& slot)> action) override;

 private:
  friend struct GridSlotsWithFallbackRowType;

  Ref<GridGroup> _gridLayout;
  Ref<Slots> _fallbackRowSlots;
  SlotsOrder _order = SlotsOrder::GridBeforeFallback;
};

}  // namespace Halvik
