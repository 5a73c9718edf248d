#pragma once

#include "engine/controls/Pointer.h"

namespace Engine {

// Forwards a whole drag gesture to the nearest ancestor that handles drags.
class DragRelay {
 public:
  static SceneObject* NextAbove(const SceneObject& object);

  // Returns false if no ancestor handles drags.
  bool Begin(const SceneObject& object, Pointer& pointer);
  // Returns false if no drag is being forwarded.
  bool Drag(Pointer& pointer) const;
  bool End(Pointer& pointer);
  bool IsOn() const { return _isOn; }

 private:
  Ref<SceneObject> _handler;
  bool _isOn = false;
};

}  // namespace Engine
