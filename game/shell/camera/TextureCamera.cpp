/*
 * Copies the picture of a scene object into a texture each frame, and tests whether one object's
 * box reaches into another's rectangle.
 */
#include "game/shell/camera/TextureCamera.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"

namespace Zemlo {

TYPE(TextureCamera, Component) {}

void TextureCamera::LateUpdate() {
  // With an empty rectangle nothing is drawn, and the texture keeps its last picture.
  if (!_target || Host().Rect().Width() <= 0 || Host().Rect().Height() <= 0) return;
  const Vector2 size{static_cast<float>(_target->Width()), static_cast<float>(_target->Height())};
  _target->Write(0, 0, Screen::TakePictureOf(Host(), size));
}

bool IsVisibleFrom(const SceneObject& renderer, const Component& camera) {
  const RectTransform& view = camera.Host().Rect();
  const std::array<Vector2, 4> corners = renderer.Rect().WorldCorners();
  // Starts from a real corner, because starting from zero would stretch the box to the view's
  // origin. All corners are measured in the view's own space, so the view may be moved, scaled or
  // turned.
  Vector2 low = view.ToLocal(corners.front());
  Vector2 high = low;
  for (const Vector2 corner : corners) {
    const Vector2 point = view.ToLocal(corner);
    low = {std::min(low.X, point.X), std::min(low.Y, point.Y)};
    high = {std::max(high.X, point.X), std::max(high.Y, point.Y)};
  }
  return view.LocalRect().Overlaps({low.X, low.Y, high.X - low.X, high.Y - low.Y});
}

}  // namespace Zemlo
