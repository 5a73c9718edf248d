#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Engine {
class CanvasGroup;
}

namespace Halvik {

// Fades an element as a marker moves from a start to an end position. The template usually connects a scroll view's
// onValueChanged to OnScrollValueChanged.
class ElementFader : public Component {
 public:
  enum class Axis { Horizontal, Vertical };

  void Refresh();
  void OnScrollValueChanged(Vector2 /*position*/) { Refresh(); }

 private:
  friend struct ElementFaderType;

  Ref<SceneObject> _fadeStartPosition;
  Ref<SceneObject> _fadeEndPosition;
  Ref<SceneObject> _currentPositionMarker;
  Ref<CanvasGroup> _canvasGroup;
  Axis _axis = Axis::Horizontal;
  float _blocksRaycastsThreshold = 0.5f;  // minimum alpha for receiving input
};

}  // namespace Halvik
