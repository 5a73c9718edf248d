#pragma once

#include "engine/scene/SceneObject.h"

namespace Halvik {

// For an object that may be gone: true when its own flag was another one.
inline bool ChangeActive(const Ref<SceneObject>& object, bool activate) {
  if (!object || object->IsActive() == activate) return false;
  object->SetActive(activate);
  return true;
}

// "Canvas.Panel.Icon"; empty for what is gone or stands in no scene.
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
