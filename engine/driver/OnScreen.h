#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Finds visible objects by script path: "Shop/buy" is any "buy" descendant of a "Shop", and "Slot[2]/buy" is the one in
// the third "Slot".
class OnScreen {
 public:
  static std::vector<SceneObject*> Find(std::string_view path);
  // Returns the single match. Throws with a description of the screen or the candidates if there is not exactly one.
  static SceneObject& Get(std::string_view path);
  // Finds a visible panel by class or template name. Returns null if there is none.
  static SceneObject* FindPanel(std::string_view name);

  // Returns the text of the object or of its first descendant that has one.
  static std::optional<std::string> TextOf(const SceneObject& object);

  // Lists the panels, topmost first, and the contents of the topmost.
  static std::string Describe();
};

}  // namespace Engine
