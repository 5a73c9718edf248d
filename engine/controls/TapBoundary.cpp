/*
 * Finds the object that bounds a tap by climbing through the parents, and interrupts taps on its
 * host when a boundary is disabled.
 */
#include "engine/controls/TapBoundary.h"

#include "engine/base/Type.h"
#include "engine/controls/PointerSystem.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

TYPE(TapBoundary, Component) {}

SceneObject& TapBoundary::Around(SceneObject& object) {
  SceneObject* at = &object;
  while (at->Parent() != nullptr && at->GetComponent<TapBoundary>() == nullptr) at = at->Parent();
  return *at;
}

void TapBoundary::OnDisable() {
  PointerSystem::InterruptTaps(Host());
}

}  // namespace Engine
