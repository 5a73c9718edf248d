/*
 * Rebuilds a list in which each entry names its own template. Rebuild() moves the current slots to
 * _unused, then GetSlot() takes back the first one that matches each entry's template or creates a
 * new one, and whatever nobody took is destroyed. Slots are thus matched by template and not by
 * position.
 */
#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"

#include "engine/base/Type.h"
#include "framework/core/Services.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/lists/slots/SlotsInternal.h"

namespace Halvik {

TYPE(SlotsWithDifferentTemplates, Component) {
  Field("_anySlotsSpawned", &SlotsWithDifferentTemplates::_anySlotsSpawned);
  Field("_parent", &SlotsWithDifferentTemplates::_parent).Optional();
  Event("onSlotsRebuilt", &SlotsWithDifferentTemplates::SlotsRebuiltEvent);
}

bool DefaultTemplateComparison::AreEqual(const Component* spawnedObj, const Component* slotTemplate) const {
  // The classes must be identical, so a derived class does not match its base. Null matches
  // nothing, not even null.
  return spawnedObj != nullptr && slotTemplate != nullptr && typeid(*spawnedObj) == typeid(*slotTemplate);
}

const ITemplateComparison& SlotsWithDifferentTemplates::TemplateComparison() {
  static const DefaultTemplateComparison byClass;
  // Looked up on first use and kept from then on, so a comparison added to the object later is not
  // noticed.
  if (_templateComparison == nullptr) _templateComparison = Host().GetComponent<ITemplateComparison>();
  if (_templateComparison == nullptr) _templateComparison = &byClass;
  return *_templateComparison;
}

void SlotsWithDifferentTemplates::Rebuild(const SlotType& type, int count, SlotAction setupSlot,
                                          FunctionRef<Component*(int)> templateProvider) {
  _anySlotsSpawned = count > 0;
  SceneObject* parent = _parent ? _parent.Get() : &Host();
  // Has to precede the first GetSlot(), which searches only _unused and relies on the search start
  // being reset.
  ReleaseUsed();
  for (int index = 0; index < count; ++index) {
    const Ref<Component> slot = GetSlot(type, templateProvider(index), parent);
    if (!slot) continue;
    // A reused slot may come from any old position, so its place among the siblings is set anew.
    slot->Host().SetSiblingIndex(index);
    setupSlot(*slot, index);
    if (slot) ChangeActive(&slot->Host(), true);
  }
  DestroyUnused();
  SlotsRebuiltEvent.Invoke();
}

void SlotsWithDifferentTemplates::DestroySlots() {
  _anySlotsSpawned = false;
  ReleaseUsed();
  DestroyUnused();
  SlotsRebuiltEvent.Invoke();
}

// Keeps any unused slots left over from a rebuild that threw.
void SlotsWithDifferentTemplates::ReleaseUsed() {
  // The former slots go in front in their old order, so the search meets them in the order in
  // which an unchanged list asks for them.
  _unused.insert(_unused.begin(), _used.begin(), _used.end());
  _used.clear();
  _firstUnused = 0;
}

void SlotsWithDifferentTemplates::DestroyUnused() {
  for (const Ref<Component>& slot : std::exchange(_unused, {})) SlotsInternal::DestroySlot(slot);
}

Component* SlotsWithDifferentTemplates::GetSlot(const SlotType& type, const Component* slotTemplate,
                                                SceneObject* parent) {
  if (slotTemplate == nullptr) {
    Services::Log()->Warning("provided template is null", {}, parent);
    return nullptr;
  }
  // Skip the reused prefix, so that a mostly unchanged list rebuilds in linear time.
  while (_firstUnused < _unused.size() && !_unused[_firstUnused]) ++_firstUnused;
  for (std::size_t index = _firstUnused; index < _unused.size(); ++index) {
    if (!_unused[index] || !TemplateComparison().AreEqual(_unused[index].Get(), slotTemplate)) continue;
    // Leaves null behind, so that no slot is handed out twice. If the slots a1, b1, a2 meet the
    // templates B, A, then b1 and a1 are taken in that order and a2 remains to be destroyed.
    _used.push_back(std::exchange(_unused[index], {}));
    return type.IsA(_used.back().Get()) ? _used.back().Get() : nullptr;
  }
  Component* slot = SlotsInternal::CreateSlot(type, &slotTemplate->Host(), parent);
  if (slot != nullptr) _used.emplace_back(slot);
  return slot;
}

}  // namespace Halvik
