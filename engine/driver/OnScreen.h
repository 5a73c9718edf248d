#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Finds shown objects by path: "Shop/buy" is any "buy" somewhere below a "Shop", "Slot[2]/buy" is the one in the third
// "Slot".
class OnScreen {
 public:
  // The object with this index among those with the same name.
  struct Shown {
    SceneObject* Object = nullptr;
    std::size_t Index = 0;

    std::string Path() const;  // matches only this object
  };

  static std::vector<SceneObject*> Find(std::string_view path);
  // Throws unless there is exactly one match.
  static SceneObject& Get(std::string_view path);
  // Every shown object that has a path.
  static std::vector<Shown> All();
  // Returns null if no panel is shown.
  static SceneObject* TopPanel();
  // By class or template name. Returns null if the panel is not shown.
  static SceneObject* FindPanel(std::string_view name);
  // The name of the innermost panel around the object, or else that of its root.
  static const std::string& PlaceOf(const SceneObject& object);

  // The text of the object, or of the first object below it that has one.
  static std::optional<std::string> TextOf(const SceneObject& object);
  static std::vector<std::string> AllTextsOf(const SceneObject& object);

  // The shown panels, topmost first, and the tree of shown objects that hold a text or a control.
  static std::string Describe();
};

}  // namespace Engine
