/*
 * Holds the tint, blending and hit testing shared by drawn components, and tells the shared
 * DrawOrder what to update. A changed look marks the content as changed, while enabling or
 * disabling marks the order itself as stale.
 */
#include "engine/ui/graphic/Graphic.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/DrawOrder.h"

namespace Engine {

TYPE(Graphic, Component) {
  Field("color", &Graphic::_tint);
  Field("grey", &Graphic::_isGrey);
  Field("blend", &Graphic::_blend);
  Field("raycastTarget", &Graphic::_isRaycastTarget);
  Field("raycastPadding", &Graphic::_raycastPadding);
}

void Graphic::SetTint(const Color& tint) {
  // An unset tint equals no colour, so even setting white the first time is stored.
  if (_tint == tint) return;
  _tint = tint;
  MarkChanged();
}
void Graphic::SetGrey(bool isGrey) {
  if (_isGrey == isGrey) return;
  _isGrey = isGrey;
  MarkChanged();
}
void Graphic::SetBlend(BlendMode blend) {
  if (_blend == blend) return;
  _blend = blend;
  MarkChanged();
}

bool Graphic::Touches(Vector2 point) const {
  // Padding widens each side separately: an area 20 wide with 10 on the left and right reacts over
  // 40.
  const Rect area = Area();
  return Rect::FromCorners(area.LowerLeft() - Vector2{_raycastPadding.Left, _raycastPadding.Bottom},
                           area.UpperRight() + Vector2{_raycastPadding.Right, _raycastPadding.Top})
      .Contains(point);
}

void Graphic::MarkChanged() {
  _isChanged = true;
  DrawOrder::Shared().MarkChanged();
}

Rect Graphic::Area() const {
  return Host().Rect().LocalRect();
}
Rect Graphic::DrawnArea() const {
  return Area();
}

void Graphic::OnEnable() {
  MarkChanged();
  DrawOrder::Shared().MarkStale();
}
void Graphic::OnDisable() {
  DrawOrder::Shared().MarkStale();
}

}  // namespace Engine
