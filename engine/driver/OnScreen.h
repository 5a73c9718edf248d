#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Finds objects that show as a script names them: "Shop/buy" is any "buy" somewhere below a "Shop", "Slot[2]/buy" the
// one in the third "Slot".
class OnScreen {
 public:
  static std::vector<SceneObject*> Find(std::string_view path);
  // The only one. Throws, telling what is there instead, when there is none or another one.
  static SceneObject& Get(std::string_view path);
  // By class or by the name of its template; none while it is not there.
  static SceneObject* FindPanel(std::string_view name);

  // What the object or the first object below it says.
  static std::optional<std::string> TextOf(const SceneObject& object);

  // The panels, the topmost first, and what lies on the topmost.
  static std::string Describe();
};

}  // namespace Engine
