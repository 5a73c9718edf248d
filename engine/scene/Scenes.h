#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace Engine {

// A scene is a named root with what its builder puts below it. Several may be loaded side by side.
class Scenes {
 public:
  // The builder fills an inactive root, which is switched on afterwards: everything wakes together.
  using Builder = std::function<void(SceneObject& root)>;
  static void Register(std::string name, Builder builder);
  static bool IsRegistered(std::string_view name);
  // Asked for names that nobody registered, such as template files; false when it does not know one either.
  static void SetFallback(std::function<bool(std::string_view name, SceneObject& root)> builder);

  // Beside what is there. Throws when nobody knows the name; the root of a scene that is loaded already is given again.
  static SceneObject& Add(std::string_view name);
  // In place of everything that is not kept alive.
  static SceneObject& Open(std::string_view name);
  // At the end of the frame; from this call on it does not count as loaded. False when it was not.
  static bool Unload(std::string_view name);

  static SceneObject* Find(std::string_view name);
  static bool IsLoaded(std::string_view name) { return Find(name) != nullptr; }
};

}  // namespace Engine
