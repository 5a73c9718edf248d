#pragma once

#include <vector>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/ui/CanvasGroup.h"

namespace Halvik {

// Keeps objects outside a scroll view's mask aligned with markers in its content, and hides them while their marker is
// far off screen horizontally. The three lists are parallel.
class ReParentClip : public Component {
 public:
  void ForceReposition() { Reposition(true); }

  // Returns the exclusive range, in screen pixels, that extends half a screen beyond each side.
  static Vector2 GetScreenWidthBounds(int screenWidth);
  static Vector2 GetScreenWidthBounds();
  static bool IsInScreenRange(Vector2 worldPosition, Vector2 screenBounds);
  bool IsInScreenRange(Vector2 worldPosition) const { return IsInScreenRange(worldPosition, _bounds); }

 protected:
  void Awake() override;
  void OnEnable() override { Reposition(true); }
  void OnDisable() override;
  void LateUpdate() override;

 private:
  friend struct ReParentClipType;
  void Reposition(bool force);

  std::vector<Ref<SceneObject>> _movableTransforms;
  std::vector<Ref<SceneObject>> _markers;
  std::vector<Ref<CanvasGroup>> _canvasGroups;
  int _framesToUpdate = 3;

  std::vector<bool> _enabledElements;
  Vector2 _bounds;
  int _frames = 0;                // frames since activation
  bool _firstUpdateDone = false;  // until then the layout may still be settling
};

}  // namespace Halvik
