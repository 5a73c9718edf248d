#pragma once

#include "framework/ui/lists/slots/Slots.h"

namespace Engine {
class GridGroup;
}

namespace Halvik {

// Slots in a grid whose incomplete row is shown by other slots, in the middle of a row of their own for example.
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
