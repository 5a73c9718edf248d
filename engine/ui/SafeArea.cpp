/*
 * Anchors an object to the part of its parent that lies in the screen's safe area, by expressing
 * the area's corners as shares of the parent's rectangle.
 */
#include "engine/ui/SafeArea.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"

namespace Engine {

TYPE(SafeArea, Component) {
  Field("top", &SafeArea::_keepsTop);
  Field("bottom", &SafeArea::_keepsBottom);
  Field("sides", &SafeArea::_keepsSides);
}

void SafeArea::Apply() {
  if (Host().Parent() == nullptr) return;
  // The parent may be narrower than the screen.
  const RectTransform& around = Host().Parent()->Rect();
  const Rect whole = around.LocalRect();
  const auto shareOf = [&](Vector2 screenPoint) {
    const Vector2 share = around.ToLocal(screenPoint) - whole.LowerLeft();
    // For a parent spanning a screen 1000 wide, a safe area starting at 50 gives 0.05. Clamping
    // keeps the anchors inside the parent.
    return Vector2{std::clamp(share.X / whole.Width, 0.f, 1.f), std::clamp(share.Y / whole.Height, 0.f, 1.f)};
  };
  const Vector2 low = shareOf(Screen::SafeArea().LowerLeft());
  const Vector2 high = shareOf(Screen::SafeArea().UpperRight());
  RectTransform& rect = Host().Rect();
  rect.SetAnchors({_keepsSides ? low.X : 0, _keepsBottom ? low.Y : 0},
                  {_keepsSides ? high.X : 1, _keepsTop ? high.Y : 1});
  // Zero offsets put the edges exactly on the anchors.
  rect.SetOffsets({}, {});
}

void SafeArea::OnEnable() {
  Apply();
}

}  // namespace Engine
