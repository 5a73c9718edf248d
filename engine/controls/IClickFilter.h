#pragma once

namespace Engine {

class SceneObject;

// A component that can refuse clicks on its object. A refused press reaches no handler and does not look pressed.
class IClickFilter {
 public:
  virtual bool TakesClicks() const = 0;
  // Called when a press on the object was refused, for whatever reason.
  virtual void OnClickRefused() = 0;

  // False while a component of the object refuses clicks.
  static bool AllowsClicks(const SceneObject& object);
  static void NotifyRefused(const SceneObject& object);

 protected:
  ~IClickFilter() = default;
};

}  // namespace Engine
