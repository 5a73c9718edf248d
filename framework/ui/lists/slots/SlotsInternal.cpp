/*
 * Keeps a list of slot instances in step with a wanted count. Rebuild() walks the positions, takes
 * the held slot or creates one, sets it up, shows it, and finally hides or destroys what is left
 * beyond the count. CreateSlot() and DestroySlot() are static, so that lists with their own
 * bookkeeping can use them too.
 */
#include "framework/ui/lists/slots/SlotsInternal.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "engine/controls/SightGuard.h"
#include "framework/core/Services.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/ResourceManager.h"

namespace Halvik {

void SlotsInternal::SetSubjects(std::vector<std::size_t> subjects) {
  const auto [before, now] = std::ranges::mismatch(_subjects, subjects);
  // True only if both lists still have an entry at the first difference. {1, 2} to {1, 2, 3}
  // merely appends and {1, 2} to {1} merely shortens, but {1, 2} to {2} puts another subject in
  // the first place.
  const bool isAnyReplaced = before != _subjects.end() && now != subjects.end();
  _subjects = std::move(subjects);
  if (isAnyReplaced && !_slots.empty() && _slots.front()) SightGuard::Restart(*_slots.front()->Host().Parent());
}

void SlotsInternal::Rebuild(const SlotType& type, int count, SlotAction setupSlot, SceneObject* slotTemplate,
                            SceneObject* parent) {
  const std::size_t wanted = static_cast<std::size_t>(std::max(count, 0));
  int remaining = _keepInMemory;
  for (std::size_t index = 0; index < wanted; ++index) {
    const Ref<Component> slot = GetSlot(type, index, slotTemplate, parent);
    if (!slot) continue;
    setupSlot(*slot, static_cast<int>(index));
    // Checked again, because the setup may have destroyed the slot.
    if (slot) ChangeActive(&slot->Host(), true);
    --remaining;
  }
  DropSurplus(wanted, remaining);
}

// Hides the last `remaining` surplus slots and destroys the others.
void SlotsInternal::DropSurplus(std::size_t count, int remaining) {
  // Runs backwards, so that erasing does not shift the entries still to be visited. Keeping 5 in
  // memory with 8 held and 3 in use leaves 2 to hide: indexes 7 and 6 are hidden, 5 to 3 are
  // destroyed, and 5 slots remain.
  for (std::size_t index = _slots.size(); index-- > count; --remaining) {
    if (_keepInMemory > 0 && remaining > 0) {
      if (_slots[index]) _slots[index]->Host().SetActive(false);
    } else {
      DestroySlot(_slots[index]);
      _slots.erase(_slots.begin() + static_cast<std::ptrdiff_t>(index));
    }
  }
}

void SlotsInternal::Destroy() {
  // The list is emptied before the first slot is deactivated, so code that runs in response does
  // not find slots that are about to go.
  for (const Ref<Component>& slot : std::exchange(_slots, {})) DestroySlot(slot);
}

void SlotsInternal::ForEach(FunctionRef<void(Component& slot)> action) const {
  const std::vector<Ref<Component>> now = _slots;  // an action may rebuild them
  for (const Ref<Component>& slot : now) {
    if (slot) action(*slot);
  }
}

void SlotsInternal::DestroySlot(const Ref<Component>& slot) {
  if (!slot) return;
  slot->Host().SetActive(false);  // destruction is deferred, so it would be drawn once more
  ResourceManager::Destroy(slot->Host());
}

Component* SlotsInternal::GetSlot(const SlotType& type, std::size_t index, SceneObject* slotTemplate,
                                  SceneObject* parent) {
  if (index < _slots.size()) {
    Component* slot = _slots[index].Get();
    // IsA() is also false for null, so a held slot that no longer exists yields null here.
    return type.IsA(slot) ? slot : nullptr;
  }
  Component* slot = CreateSlot(type, slotTemplate, parent);
  if (slot != nullptr) _slots.emplace_back(slot);
  return slot;
}

Component* SlotsInternal::CreateSlot(const SlotType& type, SceneObject* slotTemplate, SceneObject* parent) {
  SceneObject* object =
      slotTemplate == nullptr ? nullptr : &ResourceManager::InstantiateInactive(*slotTemplate, parent);
  if (object == nullptr) {
    Services::Log()->Error(Format("cannot instantiate slot of type {0}", FullTypeName(type.Id)), {}, parent);
    return nullptr;
  }
  Component* slot = type.FindOn(*object);
  if (slot != nullptr) return slot;
  Services::Log()->Warning(
      Format("created slot is not of type {0}, it's: {1}", FullTypeName(type.Id), ShortTypeName(typeid(*object))), {},
      parent);
  object->Destroy();
  return nullptr;
}

}  // namespace Halvik
