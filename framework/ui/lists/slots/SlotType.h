#pragma once

#include <typeinfo>

#include "engine/base/FunctionRef.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

// The component or interface type through which a view accesses its slots.
struct SlotType {
  const std::type_info& Id;
  bool (*IsA)(Component* slot);
  Component* (*FindOn)(const SceneObject& object);

  template <class T>
  static SlotType Of() {
    return {typeid(T), [](Component* slot) { return dynamic_cast<T*>(slot) != nullptr; },
            [](const SceneObject& object) { return dynamic_cast<Component*>(object.GetComponent<T>()); }};
  }
};

using SlotAction = FunctionRef<void(Component& slot, int index)>;

}  // namespace Halvik
