/*
 * Calls KeepAlive on the host object on waking, with no further setup.
 */
#include "framework/core/engine/DoNotDestroyOnLoad.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

TYPE(DoNotDestroyOnLoad, Component) {}

void DoNotDestroyOnLoad::Awake() {
  Host().KeepAlive();
}

}  // namespace Halvik
