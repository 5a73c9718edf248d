#pragma once

#include <vector>

#include "framework/ui/lists/slots/SlotType.h"

namespace Halvik {

// Copies of one template, kept by position.
class SlotsInternal {
 public:
  // Surplus copies stay hidden as long as there are no more than this in all.
  void SetKeepInMemory(int count) { _keepInMemory = count; }

  void Rebuild(const SlotType& type, int count, SlotAction setupSlot, SceneObject* slotTemplate, SceneObject* parent);
  void Destroy();

  // In order, hidden ones last.
  const std::vector<Ref<Component>>& Held() const { return _slots; }
  void ForEach(FunctionRef<void(Component& slot)> action) const;

  // A new copy, switched off, by its component of the slot type. None, and a word in the log, when there is none.
  static Component* CreateSlot(const SlotType& type, SceneObject* slotTemplate, SceneObject* parent);
  static void DestroySlot(const Ref<Component>& slot);

 private:
  Component* GetSlot(const SlotType& type, std::size_t index, SceneObject* slotTemplate, SceneObject* parent);
  void DropSurplus(std::size_t count, int remaining);

  std::vector<Ref<Component>> _slots;
  int _keepInMemory = 0;
};

}  // namespace Halvik
