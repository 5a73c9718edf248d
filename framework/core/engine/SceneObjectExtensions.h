#pragma once

#include "engine/scene/SceneObject.h"

namespace Halvik {

// For an object that may be gone: true when its own flag was another one.
inline bool ChangeActive(const Ref<SceneObject>& object, bool activate) {
  if (!object || object->IsActive() == activate) return false;
  object->SetActive(activate);
  return true;
}

}  // namespace Halvik
