#pragma once

#include <vector>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/ui/CanvasGroup.h"

namespace Halvik {

// Keeps what lies outside of a scroll view's mask glued to markers inside its content, and hides it while its marker is
// far off the screen to the left or right. The three lists go together by position.
class ReParentClip : public Component {
 public:
  void ForceReposition() { Reposition(true); }

  // Both ends excluded, in pixels of the screen: half a screen more on each side.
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
  int _frames = 0;                // since it was switched on
  bool _firstUpdateDone = false;  // until then the layout may still be settling
};

}  // namespace Halvik
