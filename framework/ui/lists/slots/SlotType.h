#pragma once

#include <ranges>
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
// Fills a slot with the item that it shows.
template <class T, class TList>
using ItemSetup = FunctionRef<void(T& slot, std::ranges::range_reference_t<const TList> item)>;

}  // namespace Halvik
