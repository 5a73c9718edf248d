/*
 * Hooks into the steps by which the base dropdown builds and removes its list, to move the list
 * under another parent and to report the state. Both events get the same value, the template's
 * event before the weak one.
 */
#include "framework/ui/widgets/HalvikDropdown.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

TYPE(HalvikDropdown, Dropdown) {
  Field("_expandedSpawnRoot", &HalvikDropdown::_expandedSpawnRoot).Optional();
  Event("_expandedStateChangedEvent", &HalvikDropdown::_expandedStateChangedEvent);
}

SceneObject& HalvikDropdown::CreateDropdownList(SceneObject& original) {
  SceneObject& list = Dropdown::CreateDropdownList(original);
  if (_expandedSpawnRoot) list.SetParentInPlace(_expandedSpawnRoot.Get());
  return list;
}

// The last step of opening.
SceneObject& HalvikDropdown::CreateBlocker(SceneObject& canvas) {
  SceneObject& blocker = Dropdown::CreateBlocker(canvas);
  // Sent after the base call, so listeners run when the list and the blocker already exist.
  NotifyExpandedState(true);
  return blocker;
}

void HalvikDropdown::DestroyDropdownList(SceneObject& list) {
  Dropdown::DestroyDropdownList(list);
  NotifyExpandedState(false);
}

void HalvikDropdown::NotifyExpandedState(bool isExpanded) {
  _expandedStateChangedEvent.Invoke(isExpanded);
  _expandedStateChangedWeakEvent.Raise(isExpanded);
}

}  // namespace Halvik
