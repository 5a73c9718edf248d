/*
 * Splits a number of slots into complete grid rows and a remainder that goes to a second slot
 * container. Rebuild gives each container its own count but reports indices of the whole list to
 * the caller. Destroying and visiting slots cover both containers.
 */
#include "framework/ui/lists/slots/GridSlotsWithFallbackRow.h"

#include "engine/base/Type.h"
#include "engine/ui/layout/GridGroup.h"

namespace Halvik {

using SlotsOrder = GridSlotsWithFallbackRow::SlotsOrder;
ENUM(SlotsOrder, GridBeforeFallback, GridAfterFallback);

TYPE(GridSlotsWithFallbackRow, Slots) {
  Field("_gridLayout", &GridSlotsWithFallbackRow::_gridLayout);
  Field("_fallbackRowSlots", &GridSlotsWithFallbackRow::_fallbackRowSlots).ListOf<Component>();
  Field("_order", &GridSlotsWithFallbackRow::_order);
}

void GridSlotsWithFallbackRow::Rebuild(const SlotType& type, int count, SlotAction setupSlot) {
  count = std::max(count, 0);
  // Ten slots with a constraint of 4 leave 2, so the grid gets 8. Without a grid the divisor is 1
  // and nothing is left over.
  const int rest = count % (_gridLayout ? _gridLayout->ConstraintCount() : 1);
  const int full = count - rest;
  const bool isGridFirst = _order == SlotsOrder::GridBeforeFallback;
  // Each container counts from 0, so the start of its share is added. For 8 and 2 slots, the grid
  // covers 0 to 7 when it is first, or 2 to 9 after the fallback row.
  Slots::Rebuild(type, full,
                 [&, first = isGridFirst ? 0 : rest](Component& slot, int index) { setupSlot(slot, first + index); });
  if (!_fallbackRowSlots) return;
  RebuildOther(*_fallbackRowSlots, type, rest,
               [&, first = isGridFirst ? full : 0](Component& slot, int index) { setupSlot(slot, first + index); });
}

void GridSlotsWithFallbackRow::DestroySlots() {
  Slots::DestroySlots();
  if (_fallbackRowSlots) _fallbackRowSlots->DestroySlots();
}

void GridSlotsWithFallbackRow::ForEach(FunctionRef<void(Component& slot)> action) {
  // The grid is visited first whatever _order says, so visits may not follow the index order.
  Slots::ForEach(action);
  if (_fallbackRowSlots) _fallbackRowSlots->ExecuteOnEach<Component>(action);
}

}  // namespace Halvik
