#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace Engine {

// A scene is a named root object populated by a builder. Several scenes can be loaded at once.
class Scenes {
 public:
  // The builder fills an inactive root, which is then activated so that all components wake together.
  using Builder = std::function<void(SceneObject& root)>;
  static void Register(std::string name, Builder builder);
  static bool IsRegistered(std::string_view name);
  // Sets the builder for unregistered names, such as template files. It returns false for an unknown name.
  static void SetFallback(std::function<bool(std::string_view name, SceneObject& root)> builder);

  // Loads a scene additively, or returns its root if it is already loaded. Throws if the name is unknown.
  static SceneObject& Add(std::string_view name);
  // Loads a scene and destroys all other roots that are not kept alive.
  static SceneObject& Open(std::string_view name);
  // Destroys the scene at the end of the frame; it counts as unloaded immediately. Returns false if it was not loaded.
  static bool Unload(std::string_view name);

  static SceneObject* Find(std::string_view name);
  static bool IsLoaded(std::string_view name) { return Find(name) != nullptr; }
};

}  // namespace Engine
