#pragma once

#include "engine/scene/SceneObject.h"

namespace Halvik {

// Sets the active flag. Returns true if it changed; does nothing if the object was destroyed.
inline bool ChangeActive(const Ref<SceneObject>& object, bool activate) {
  if (!object || object->IsActive() == activate) return false;
  object->SetActive(activate);
  return true;
}

// Returns a path such as "Canvas.Panel.Icon", or an empty string if the object is null or not in a scene.
inline std::string GetHierarchy(const Object* target) {
  std::string path = target == nullptr ? std::string() : target->ScenePath();
  path.erase(path.find_last_not_of('.') + 1);
  return path;
}
template <class T>
std::string GetHierarchy(const Ref<T>& target) {
  return GetHierarchy(target.Get());
}

}  // namespace Halvik
