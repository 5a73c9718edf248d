/*
 * Copies marker positions to objects that live elsewhere in the scene, once per LateUpdate. An
 * element's visibility is written when it crosses the screen range, while a visible element is
 * moved every time. Enabling and the first updates after it force a full write, because the stored
 * flags may not match the real state yet.
 */
#include "framework/ui/lists/scroll/ReParentClip.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"

namespace Halvik {

TYPE(ReParentClip, Component) {
  Field("_movableTransforms", &ReParentClip::_movableTransforms);
  Field("_markers", &ReParentClip::_markers);
  Field("_canvasGroups", &ReParentClip::_canvasGroups);
  Field("_framesToUpdate", &ReParentClip::_framesToUpdate);
}

Vector2 ReParentClip::GetScreenWidthBounds(int screenWidth) {
  // A width of 1000 gives -499 and 1499, and both ends are outside the range.
  return {static_cast<float>(-(screenWidth / 2) + 1), static_cast<float>(screenWidth * 3 / 2 - 1)};
}
Vector2 ReParentClip::GetScreenWidthBounds() {
  return GetScreenWidthBounds(static_cast<int>(Screen::Size().X));
}
bool ReParentClip::IsInScreenRange(Vector2 worldPosition, Vector2 screenBounds) {
  return worldPosition.X > screenBounds.X && worldPosition.X < screenBounds.Y;
}

void ReParentClip::Awake() {
  _bounds = GetScreenWidthBounds();
  _enabledElements.assign(_canvasGroups.size(), true);
}

void ReParentClip::LateUpdate() {
  Reposition(!_firstUpdateDone);
  // With the default of 3, the first four updates are forced, since the counter has to exceed the
  // limit.
  if (!_firstUpdateDone) _firstUpdateDone = ++_frames > _framesToUpdate;
}

void ReParentClip::OnDisable() {
  _frames = 0;
  _firstUpdateDone = false;
}

void ReParentClip::Reposition(bool force) {
  constexpr Vector2 outOfSight{-10'000, 0};
  // _enabledElements gets its size from the canvas groups in Awake, so before that the count is 0
  // and nothing moves.
  const std::size_t count = std::min({_markers.size(), _movableTransforms.size(), _enabledElements.size()});
  for (std::size_t i = 0; i < count; ++i) {
    if (!_markers[i] || !_movableTransforms[i]) continue;
    const Vector2 place = _markers[i]->Rect().WorldPosition();
    const bool isInRange = IsInScreenRange(place);
    if (force || _enabledElements[i] != isInRange) {
      _enabledElements[i] = isInRange;
      if (CanvasGroup* group = _canvasGroups[i].Get()) {
        group->SetAlpha(isInRange ? 1 : 0);
        group->SetInteractable(isInRange);
        group->SetBlocksRaycasts(isInRange);
      }
      _movableTransforms[i]->Rect().SetWorldPosition(isInRange ? place : outOfSight);
    } else if (isInRange) {
      _movableTransforms[i]->Rect().SetWorldPosition(place);
    }
  }
}

}  // namespace Halvik
