#pragma once

#include "framework/ui/lists/slots/SlotsBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Halvik {

// A list of instances of one template. See SlotsBase on how to fill it.
class Slots : public SlotsBase {
 public:
  // Also destroys hidden slots.
  virtual void DestroySlots();

 protected:
  void Rebuild(const SlotType& type, int count, SlotAction setupSlot) override;
  static void RebuildOther(Slots& slots, const SlotType& type, int count, SlotAction setupSlot) {
    slots.Rebuild(type, count, setupSlot);
  }

 private:
  friend struct SlotsType;

  BoolMultiSwitchProperty _anySlotsSpawned;
  Ref<SceneObject> _parent;  // defaults to this object
  Ref<SceneObject> _slotTemplate;
  int _keepInMemory = 0;  // surplus slots are hidden, not destroyed, up to this total
};

}  // namespace Halvik
