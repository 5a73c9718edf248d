/*
 * Compares the sizes of two rectangles and puts the result into a switch. The comparison runs when
 * the component is enabled and again on both layout callbacks, so the switch follows size changes.
 */
#include "engine/base/Type.h"
#include "engine/math/Vector2.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ILayoutElement.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Zemlo {

// Tells whether one rectangle is larger than another, for layouts that change with the room that is left.
class RectTransformComparer : public Component, public ILayoutController {
 public:
  void SetLayoutHorizontal() override { UpdateComparison(); }
  void SetLayoutVertical() override { UpdateComparison(); }

  void UpdateComparison() {
    const Vector2 a = _rectA->Rect().Size(), b = _rectB->Rect().Size();
    // One enabled axis is enough, and equal sizes do not count. With both axes on, 200x50 against
    // 100x80 gives true because 200 > 100; with neither on, the result is false.
    _isABiggerThanB = (_horizontal && a.X > b.X) || (_vertical && a.Y > b.Y);
  }

 protected:
  void OnEnable() override { UpdateComparison(); }

 private:
  friend struct RectTransformComparerType;

  Ref<SceneObject> _rectA;
  Ref<SceneObject> _rectB;
  bool _horizontal = false;
  bool _vertical = false;
  BoolMultiSwitchProperty _isABiggerThanB;
};

TYPE(RectTransformComparer, Component) {
  Field("_rectA", &RectTransformComparer::_rectA);
  Field("_rectB", &RectTransformComparer::_rectB);
  Field("_horizontal", &RectTransformComparer::_horizontal);
  Field("_vertical", &RectTransformComparer::_vertical);
  Field("_isABiggerThanB", &RectTransformComparer::_isABiggerThanB);
}

}  // namespace Zemlo
