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
  const Rect area = Screen::SafeArea();
  const Vector2 size = Screen::Size();
  RectTransform& rect = Host().Rect();
  rect.SetAnchors({_keepsSides ? area.Left() / size.X : 0, _keepsBottom ? area.Bottom() / size.Y : 0},
                  {_keepsSides ? area.Right() / size.X : 1, _keepsTop ? area.Top() / size.Y : 1});
  rect.SetOffsets({}, {});
}

void SafeArea::OnEnable() {
  Apply();
}

}  // namespace Engine
