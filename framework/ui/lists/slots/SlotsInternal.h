#pragma once

#include <vector>

#include "framework/ui/lists/slots/SlotType.h"

namespace Halvik {

// Instances of one template, reused by position.
class SlotsInternal {
 public:
  // Surplus slots are hidden instead of destroyed, up to `count` slots in total.
  void SetKeepInMemory(int count) { _keepInMemory = count; }

  // What the slots of the next Rebuild stand for. If another subject takes the place of one, which may look much the
  // same, taps wait until the player can have seen it.
  void SetSubjects(std::vector<std::size_t> subjects);
  void Rebuild(const SlotType& type, int count, SlotAction setupSlot, SceneObject* slotTemplate, SceneObject* parent);
  void Destroy();

  // In order, hidden ones last.
  const std::vector<Ref<Component>>& Held() const { return _slots; }
  void ForEach(FunctionRef<void(Component& slot)> action) const;

  // Instantiates an inactive slot and returns its component of the slot type. Logs and returns null on failure.
  static Component* CreateSlot(const SlotType& type, SceneObject* slotTemplate, SceneObject* parent);
  static void DestroySlot(const Ref<Component>& slot);

 private:
  Component* GetSlot(const SlotType& type, std::size_t index, SceneObject* slotTemplate, SceneObject* parent);
  void DropSurplus(std::size_t count, int remaining);

  std::vector<Ref<Component>> _slots;
  std::vector<std::size_t> _subjects;
  int _keepInMemory = 0;
};

}  // namespace Halvik
