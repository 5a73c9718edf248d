#pragma once

#include "engine/controls/Pointer.h"

namespace Engine {

// Hands a whole drag on to the next object above that takes drags.
class DragRelay {
 public:
  static SceneObject* NextAbove(const SceneObject& object);

  // False, and nothing is handed on, when there is nobody above.
  bool Begin(const SceneObject& object, Pointer& pointer);
  // False while no drag is handed on.
  bool Drag(Pointer& pointer) const;
  bool End(Pointer& pointer);
  bool IsOn() const { return _isOn; }

 private:
  Ref<SceneObject> _taker;
  bool _isOn = false;
};

}  // namespace Engine
