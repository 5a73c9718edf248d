/*
 * Turns a side of the screen into a position or into the end value of a tween. The handlers take
 * no arguments: those for the four sides pass a direction of 1 or -1 to a shared method, which
 * multiplies it by the screen size in canvas units. The scaling component just writes a scale. A
 * handler whose reference is not set does nothing.
 */
#include "engine/animation/TweenAnimation.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"

// Handlers that prepare an object for a tween, to be wired to events of tweens and animations.

namespace Zemlo {

namespace {

// In canvas units, as anchored positions are.
Vector2 ScreenSizeFor(const SceneObject& object) {
  // Without a canvas the size stays in pixels. At 2 pixels per unit, a screen of 1080 by 1920
  // pixels gives 540 by 960 units.
  const Canvas* canvas = Canvas::RootOf(object);
  return canvas == nullptr ? Screen::Size() : Screen::Size() / canvas->PixelsPerUnit();
}

}  // namespace

// Moves an object one screen away from its anchors.
class RectTransformPositioner : public Component {
  friend struct RectTransformPositionerType;

  void SetOutsideOfRightScreenBorder() { Place(&Vector2::X, 1); }
  void SetOutsideOfLeftScreenBorder() { Place(&Vector2::X, -1); }
  void SetOutsideOfTopScreenBorder() { Place(&Vector2::Y, 1); }
  void SetOutsideOfBottomScreenBorder() { Place(&Vector2::Y, -1); }

  // The member pointer picks the axis to change, and the other coordinate keeps its value.
  void Place(float Vector2::* axis, float direction) {
    if (!_rectTransform) return;
    Vector2 position = _rectTransform->Rect().AnchoredPosition();
    // Assigned rather than added, so that a repeated call gives the same place. On a screen 540
    // units wide, the left side gives X = -540 wherever the object was.
    position.*axis = direction * ScreenSizeFor(*_rectTransform).*axis;
    _rectTransform->Rect().SetAnchoredPosition(position);
  }

  Ref<SceneObject> _rectTransform;
};

TYPE(RectTransformPositioner, Component) {
  Field("_rectTransform", &RectTransformPositioner::_rectTransform);
  Handler("SetOutsideOfRightScreenBorder", &RectTransformPositioner::SetOutsideOfRightScreenBorder);
  Handler("SetOutsideOfLeftScreenBorder", &RectTransformPositioner::SetOutsideOfLeftScreenBorder);
  Handler("SetOutsideOfTopScreenBorder", &RectTransformPositioner::SetOutsideOfTopScreenBorder);
  Handler("SetOutsideOfBottomScreenBorder", &RectTransformPositioner::SetOutsideOfBottomScreenBorder);
}

class RectTransformScaler : public Component {
  friend struct RectTransformScalerType;

  void SetCustomScale() {
    if (_rectTransform) _rectTransform->Rect().SetScale(_scale);
  }
  void SetScaleToZero() {
    if (_rectTransform) _rectTransform->Rect().SetScale(0);
  }

  Ref<SceneObject> _rectTransform;
  Vector2 _scale{1, 1};
};

TYPE(RectTransformScaler, Component) {
  Field("_rectTransform", &RectTransformScaler::_rectTransform);
  Field("_scale", &RectTransformScaler::_scale);
  Handler("SetCustomScale", &RectTransformScaler::SetCustomScale);
  Handler("SetScaleToZero", &RectTransformScaler::SetScaleToZero);
}

// Makes a position tween end one screen away.
class TweenScreenPositioner : public Component {
  friend struct TweenScreenPositionerType;

  void SetEndValueOnTop() { SetEnd({0, 1}); }
  void SetEndValueOnBottom() { SetEnd({0, -1}); }
  void SetEndValueOnLeft() { SetEnd({-1, 0}); }
  void SetEndValueOnRight() { SetEnd({1, 0}); }

  // Unlike Place, this sets both coordinates: the axis with direction 0 ends at 0. On a screen of
  // 540 by 960 units, the top gives (0, 960).
  void SetEnd(Vector2 direction) {
    if (!_animation) return;
    const Vector2 screen = ScreenSizeFor(_animation->Target());
    _animation->SetEnd({direction.X * screen.X, direction.Y * screen.Y});
  }
  void OnDestroy() override {
    if (_animation) _animation->Kill();
  }

  Ref<TweenAnimation> _animation;
};

TYPE(TweenScreenPositioner, Component) {
  Field("_animation", &TweenScreenPositioner::_animation);
  Handler("SetEndValueOnTop", &TweenScreenPositioner::SetEndValueOnTop);
  Handler("SetEndValueOnBottom", &TweenScreenPositioner::SetEndValueOnBottom);
  Handler("SetEndValueOnLeft", &TweenScreenPositioner::SetEndValueOnLeft);
  Handler("SetEndValueOnRight", &TweenScreenPositioner::SetEndValueOnRight);
}

}  // namespace Zemlo
