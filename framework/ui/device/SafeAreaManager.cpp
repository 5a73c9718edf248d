/*
 * Converts the device's safe area from pixels to anchors and distributes it to the objects that
 * follow it. The manager registers itself in Awake and refreshes in Start and after each screen
 * resize. Refresh stores both areas before raising the event, so handlers and later readers see
 * the same values. Each follower subscribes, then applies the stored areas at once, which covers
 * an event raised before it started.
 */
#include "framework/ui/device/SafeAreaManager.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"
#include "framework/core/Services.h"

namespace Halvik {

TYPE(SafeAreaManager, Component) {
  Field("_ignoreTopMargin", &SafeAreaManager::_ignoreTopMargin);
  Field("_ignoreBottomMargin", &SafeAreaManager::_ignoreBottomMargin);
  Field("_ignoreLeftMargin", &SafeAreaManager::_ignoreLeftMargin);
  Field("_ignoreRightMargin", &SafeAreaManager::_ignoreRightMargin);
  Field("_topMarginOffset", &SafeAreaManager::_topMarginOffset);
  Field("_bottomMarginOffset", &SafeAreaManager::_bottomMarginOffset);
  Field("_leftMarginOffset", &SafeAreaManager::_leftMarginOffset);
  Field("_rightMarginOffset", &SafeAreaManager::_rightMarginOffset);
}
TYPE(AreaFollower, Component) {
  Field("_rectTransform", &AreaFollower::_rectTransform).Optional();
}
TYPE(SafeArea, AreaFollower) {}
TYPE(ScreenArea, AreaFollower) {}

namespace {

Ref<SafeAreaManager>& Instance() {
  static auto& instance = *new Ref<SafeAreaManager>;
  return instance;
}

}  // namespace

SafeAreaManager* SafeAreaManager::Get() {
  return Instance().Get();
}

void SafeAreaManager::Awake() {
  Instance() = this;
}
void SafeAreaManager::Start() {
  Screen::Resized().Add(this, &SafeAreaManager::Refresh);
  Refresh();
}

// Offsets shift only edges that are already inset, and an ignored edge goes to the screen border.
// On a screen 2000 high, a bottom inset of 60 with an offset of -20 gives 40 / 2000 = 0.02.
AnchorSet SafeAreaManager::SafeAnchors(Rect area, Vector2 screen) const {
  const auto isInset = [](float edge) { return std::abs(edge) > 0.00001f; };
  Vector2 low = area.LowerLeft();
  Vector2 high = area.UpperRight();
  if (isInset(low.Y)) low.Y += static_cast<float>(_bottomMarginOffset);
  if (isInset(high.Y - screen.Y)) high.Y -= static_cast<float>(_topMarginOffset);
  if (isInset(low.X)) low.X += static_cast<float>(_leftMarginOffset);
  if (isInset(high.X - screen.X)) high.X -= static_cast<float>(_rightMarginOffset);
  return {{_ignoreLeftMargin ? 0 : low.X / screen.X, _ignoreBottomMargin ? 0 : low.Y / screen.Y},
          {_ignoreRightMargin ? 1 : high.X / screen.X, _ignoreTopMargin ? 1 : high.Y / screen.Y}};
}

void SafeAreaManager::Refresh() {
  const Rect raw = Screen::SafeArea();
  const Vector2 screen = Screen::Size();
  if ((raw == _lastRawSafeArea && screen == _lastScreen) || screen.X <= 0 || screen.Y <= 0) return;
  // Remembered even if the resulting area turns out empty, so the same input is not worked out
  // again.
  _lastRawSafeArea = raw;
  _lastScreen = screen;
  const AnchorSet safe = SafeAnchors(raw, screen);
  const Vector2 size = safe.Max - safe.Min;
  if (size.X <= 0 || size.Y <= 0) return;
  // Expresses a screen point relative to the safe area. If that spans 0.1 to 0.9, the screen's
  // edges lie at -0.125 and 1.125, outside the 0 to 1 range.
  const auto shareOf = [&](Vector2 place) {
    return Vector2{(place.X - safe.Min.X) / size.X, (place.Y - safe.Min.Y) / size.Y};
  };
  _current = {safe, {shareOf({0, 0}), shareOf({1, 1})}};
  SafeAreaChangedEvent.Invoke(_current);
  Services::Log()->Info(
      Format("New safe area applied. Safe Area: x1={0}, y1={1}, x2={2}, y2={3}, original screen size: w={4}, h={5}",
             safe.Min.X, safe.Min.Y, safe.Max.X, safe.Max.Y, screen.X, screen.Y));
}

void AreaFollower::Start() {
  SafeAreaManager* manager = SafeAreaManager::Get();
  // Without a manager the object keeps its own anchors.
  if (manager == nullptr) return;
  manager->SafeAreaChangedEvent.Add(this, &AreaFollower::Apply);
  Apply({manager->CurrentSafeArea(), manager->CurrentScreenArea()});
}

void AreaFollower::Apply(const SafeAreaChangedEventArgs& areas) {
  // The member pointer given to the constructor selects which of the two areas this follower uses.
  const AnchorSet& anchors = areas.*_area;
  (_rectTransform ? *_rectTransform : Host()).Rect().SetAnchors(anchors.Min, anchors.Max);
}

}  // namespace Halvik
