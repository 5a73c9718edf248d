#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Engine {
class CanvasGroup;
}

namespace Halvik {

// Fades an element while a marker goes from the start of a zone to its end, mostly as something scrolls: its template
// connects the scroll view's onValueChanged with OnScrollValueChanged.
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
  float _blocksRaycastsThreshold = 0.5f;  // it takes hits from this alpha on
};

}  // namespace Halvik
