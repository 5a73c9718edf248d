#pragma once

#include <string>

#include "engine/base/Ref.h"

namespace Engine {

// Base of what a template can name and a field can refer to: scene objects, components, pictures, sounds, settings.
class Object : public Tracked {
 public:
  virtual ~Object() = default;

  // "Canvas.Panel.Icon" for what stands in a scene, else empty.
  virtual std::string ScenePath() const { return {}; }

 protected:
  Object() = default;
  Object(const Object&) = default;
  Object& operator=(const Object&) = default;
};

}  // namespace Engine
