#pragma once

#include <string>

#include "engine/base/Ref.h"

namespace Engine {
class SceneObject;
}  // namespace Engine

namespace Zemlo {

class LiftedCanvas;

// How an object is drawn while it is lifted. The defaults draw it above the tutorial's input blocker.
struct TutorialCanvasData {
  bool OverrideSorting = true;  // false: the object is not lifted at all
  int SortingOrder = 110;
  std::string SortingLayerName = "Default";
};

// Draws an object above others, where it also takes the input. The object gets a canvas, unless it has one.
// Several may lift the same object.
class CanvasLift {
 public:
  void Lift(SceneObject& object, const TutorialCanvasData& data);
  void Drop();
  bool IsLifted() const { return _isLifted; }

 private:
  bool _isLifted = false;
  Ref<LiftedCanvas> _lifted;
};

}  // namespace Zemlo
