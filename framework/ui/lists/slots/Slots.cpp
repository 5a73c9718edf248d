/*
 * Connects the fields set in a template to the shared slot code. Both methods update the spawned
 * flag first, then change the slots and raise the event last, so listeners see the finished list.
 */
#include "framework/ui/lists/slots/Slots.h"

#include "engine/base/Type.h"

namespace Halvik {

TYPE(Slots, Component) {
  Field("_anySlotsSpawned", &Slots::_anySlotsSpawned);
  Field("_parent", &Slots::_parent).Optional();
  Field("_slotTemplate", &Slots::_slotTemplate).SlotTemplate();
  Field("_keepInMemory", &Slots::_keepInMemory);
  Event("onSlotsRebuilt", &Slots::SlotsRebuiltEvent);
}

void Slots::Rebuild(const SlotType& type, int count, SlotAction setupSlot) {
  _anySlotsSpawned = count > 0;
  // Passed on before each rebuild, because the surplus is dropped inside it by this limit.
  _internal.SetKeepInMemory(_keepInMemory);
  _internal.Rebuild(type, count, setupSlot, _slotTemplate.Get(), _parent ? _parent.Get() : &Host());
  SlotsRebuiltEvent.Invoke();
}

void Slots::DestroySlots() {
  _anySlotsSpawned = false;
  _internal.Destroy();
  SlotsRebuiltEvent.Invoke();
}

}  // namespace Halvik
