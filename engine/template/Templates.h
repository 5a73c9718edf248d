#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// Screens and their parts as files: content/templates/README.md tells how they are written. A file is read when it is
// first asked for; from then on copies are made. What is wrong in one reaches the console, and the rest of it works.
// Main thread only.
class Templates {
 public:
  // Throws when there is no such template. Its components have woken when this returns, if it and the parent are
  // active.
  static SceneObject& Create(std::string_view name, SceneObject* parent = nullptr) { return Get(name).Clone(parent); }
  // Switched off, to be set up first.
  static SceneObject& CreateInactive(std::string_view name, SceneObject* parent = nullptr) {
    return Get(name).CloneInactive(parent);
  }
  // The same by the component that the template is made for.
  template <class T>
  static T& Create(std::string_view name, SceneObject* parent = nullptr) {
    return RootOf<T>(Create(name, parent));
  }
  template <class T>
  static T& CreateInactive(std::string_view name, SceneObject* parent = nullptr) {
    return RootOf<T>(CreateInactive(name, parent));
  }

  // The original, which is never active itself: only to be cloned. None when there is no such template.
  static SceneObject* Find(std::string_view name);
  static SceneObject& Get(std::string_view name);

  // Whether a template names this class as its panel.
  static bool IsPanel(const Component& component);

  // Reads every file anew and tells all that is wrong in any, also styles, clips, effects and sounds that are not
  // there.
  static std::vector<std::string> Check();
  // Files are read again when they are next asked for. What was created stays.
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
