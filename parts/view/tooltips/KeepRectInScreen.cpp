#include "parts/view/tooltips/KeepRectInScreen.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace Parts {

TYPE(KeepRectInScreen, Component) {
  Field("_padding", &KeepRectInScreen::_padding);
}

namespace {

float ShiftInto(float low, float high, float min, float max) {
  if (min < low) return low - min;
  return max > high ? high - max : 0;
}

}  // namespace

void KeepRectInScreen::AdjustAfterContentChange() {
  SceneObject* top = &Host();
  for (SceneObject* object = top; object != nullptr; object = object->Parent()) {
    if (object->GetComponent<LayoutGroup>() != nullptr) top = object;
  }
  Layout::ForceRebuild(*top);
  KeepInScreen();
}

void KeepRectInScreen::KeepInScreen() {
  if (Canvas::RootOf(Host()) == nullptr) return;
  const auto corners = Host().Rect().WorldCorners();
  const auto [left, right] = std::ranges::minmax(corners, {}, &Vector2::X);
  const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vector2::Y);
  const Vector2 screen = Screen::Size();
  const Vector2 shift{ShiftInto(_padding, screen.X - _padding, left.X, right.X),
                      ShiftInto(_padding, screen.Y - _padding, bottom.Y, top.Y)};
  if (shift == Vector2()) return;
  Host().Rect().SetWorldPosition(Host().Rect().WorldPosition() + shift);
}

}  // namespace Parts
