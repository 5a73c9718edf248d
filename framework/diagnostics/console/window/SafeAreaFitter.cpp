#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"

namespace Halvik::DevConsole {

// Keeps a child of a canvas inside the screen's safe area. Unlike SafeArea it needs no manager and ignores the game's
// margins.
class SafeAreaFitter : public Component {
 public:
  void ApplySafeArea() {
    const Canvas* canvas = Canvas::RootOf(Host());
    if (canvas == nullptr) return;
    _lastResolution = Screen::Size();
    _lastSafeArea = Screen::SafeArea();
    const RectTransform& canvasRect = canvas->Host().Rect();
    const Rect bounds = canvasRect.LocalRect();
    if (bounds.IsEmpty()) return;
    const auto anchorAt = [&](Vector2 screenPoint) {
      const Vector2 offset = canvasRect.ToLocal(screenPoint) - bounds.LowerLeft();
      return Vector2{std::clamp(offset.X / bounds.Width, 0.f, 1.f), std::clamp(offset.Y / bounds.Height, 0.f, 1.f)};
    };
    Host().Rect().SetAnchors(anchorAt(_lastSafeArea.LowerLeft()),
                             anchorAt({_lastSafeArea.Right(), _lastSafeArea.Top()}));
  }

 protected:
  void Start() override { ApplySafeArea(); }  // the canvas has no size before it is enabled
  void Update() override {
    if (Screen::Size() != _lastResolution || Screen::SafeArea() != _lastSafeArea) ApplySafeArea();
  }

 private:
  Vector2 _lastResolution;
  Rect _lastSafeArea;
};

TYPE(SafeAreaFitter, Component) {}

}  // namespace Halvik::DevConsole
