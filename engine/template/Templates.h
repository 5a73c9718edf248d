#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Instantiates UI from template files; see content/templates/README.md for the format. A file is loaded on first use
// and then cloned. Errors are logged, and the valid parts of the template still work. Main thread only.
//
// An instance belongs to its parent and is destroyed with it. A prototype lives until Forget, because instances still
// need it: a list copies its rows from the prototype that its template names. The prototypes of a bundle live as long
// as anything that was made from the bundle.
class Templates {
 public:
  // Throws if the template does not exist. If the object and its parent are active, its components wake before this
  // returns.
  static SceneObject& Create(std::string_view name, SceneObject* parent = nullptr) { return Get(name).Clone(parent); }
  // Creates the object inactive, so that it can be configured first.
  static SceneObject& CreateInactive(std::string_view name, SceneObject* parent = nullptr) {
    return Get(name).CloneInactive(parent);
  }
  // As above, but returns the root's component of type T.
  template <class T>
  static T& Create(std::string_view name, SceneObject* parent = nullptr) {
    return RootOf<T>(Create(name, parent));
  }
  template <class T>
  static T& CreateInactive(std::string_view name, SceneObject* parent = nullptr) {
    return RootOf<T>(CreateInactive(name, parent));
  }

  // Returns the inactive prototype, which is only for cloning. If it does not exist, Find returns null and Get throws.
  static SceneObject* Find(std::string_view name);
  static SceneObject& Get(std::string_view name);

  // True if a loaded template names the component's class as its panel.
  static bool IsPanel(const Component& component);
  static void AddPanelType(const Type& type);

  // Reads all templates anew, also those in packed bundles, and returns their errors, including missing styles, clips,
  // effects and sounds. Also applies the rules of the class tables: required references, companions and the classes of
  // slots. The prototypes in use stay as they are.
  static std::vector<std::string> Check();
  // Destroys all prototypes. For tests: lists in existing instances can't create rows any more.
  static void Forget();

 private:
  template <class T>
  static T& RootOf(SceneObject& object) {
    if (T* component = object.GetComponent<T>()) return *component;
    object.Destroy();
    ThrowMissing(object.Name(), typeid(T));
  }
  [[noreturn]] static void ThrowMissing(std::string_view name, const std::type_info& component);
};

}  // namespace Engine
