#pragma once

#include "engine/controls/Dropdown.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {

// A dropdown that raises events when its list opens and closes, and can open it under another parent.
class HalvikDropdown : public Dropdown {
 public:
  IWeakObservable<bool>& ExpandedStateChangedEvent() { return _expandedStateChangedWeakEvent; }

 protected:
  SceneObject& CreateDropdownList(SceneObject& original) override;
  SceneObject& CreateBlocker(SceneObject& canvas) override;
  void DestroyDropdownList(SceneObject& list) override;

 private:
  friend struct HalvikDropdownType;
  void NotifyExpandedState(bool isExpanded);

  Ref<SceneObject> _expandedSpawnRoot;  // defaults to the list template's parent
  Event<bool> _expandedStateChangedEvent;
  WeakEvent<bool> _expandedStateChangedWeakEvent;
};

}  // namespace Halvik
