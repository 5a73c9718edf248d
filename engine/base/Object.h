#pragma once

#include <string>

#include "engine/base/Ref.h"

namespace Engine {

// Base class of everything that templates and fields can reference: scene objects, components, images, sounds and
// settings.
class Object : public Tracked {
 public:
  virtual ~Object() = default;

  // Returns a path such as "Canvas.Panel.Icon", or an empty string for an object outside the scene.
  virtual std::string ScenePath() const { return {}; }

 protected:
  Object() = default;
  Object(const Object&) = default;
  Object& operator=(const Object&) = default;

 private:
  friend class SceneClone;
  mutable Object* _copy = nullptr;  // only set while the subtree around this object is being cloned
};

}  // namespace Engine
