#pragma once

namespace Engine {

class SceneObject;

// A component that can refuse clicks on its object. A refused press changes nothing and does not look pressed.
class IClickFilter {
 public:
  virtual bool TakesClicks() const = 0;

  // False while a component of the object refuses clicks.
  static bool AllowsClicks(const SceneObject& object);

 protected:
  ~IClickFilter() = default;
};

}  // namespace Engine
