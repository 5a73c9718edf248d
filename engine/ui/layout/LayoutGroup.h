#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {

// In row-major order.
enum class ChildAlignment {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight,
};

// Base class of components that arrange their object's children. Inactive children and those that ignore layout are
// skipped.
class LayoutGroup : public Component, public ILayoutElement, public ILayoutController {
 public:
  const Border& Padding() const { return _padding; }
  void SetPadding(const Border& padding);
  ChildAlignment Alignment() const { return _alignment; }
  void SetAlignment(ChildAlignment alignment);

  float MinWidth() const override { return _needs[0].Min; }
  float PreferredWidth() const override { return _needs[0].Preferred; }
  float FlexibleWidth() const override { return _needs[0].Flexible; }
  float MinHeight() const override { return _needs[1].Min; }
  float PreferredHeight() const override { return _needs[1].Preferred; }
  float FlexibleHeight() const override { return _needs[1].Flexible; }

 protected:
  // Call when anything that affects the arrangement changes.
  void MarkDirty();
  template <class T>
  void Set(T& value, T next) {
    if (value == next) return;
    value = std::move(next);
    MarkDirty();
  }

  // Axis 0 runs from the left, axis 1 from the top.
  void SetNeeds(int axis, const LayoutNeeds& needs) { _needs[axis] = needs; }
  const LayoutNeeds& OwnNeeds(int axis) const { return _needs[axis]; }
  std::vector<SceneObject*> LaidOutChildren() const;

  float OwnSize(int axis) const;
  float PaddingBefore(int axis) const { return axis == 0 ? _padding.Left : _padding.Top; }
  float PaddingOf(int axis) const;
  // Returns 0, 0.5 or 1: the alignment of children that do not fill the axis.
  float AlignmentOn(int axis) const;
  // Returns the first child's offset when the children need `required` space in total.
  float StartOf(int axis, float required) const;
  void Place(SceneObject& child, int axis, float start, float size) const;
  void Move(SceneObject& child, int axis, float start) const;  // keeps its size

  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;
  void OnChildrenChanged() override { MarkDirty(); }
  void OnFieldsChanged() override { MarkDirty(); }

 private:
  friend struct LayoutGroupType;
  friend class Layout;

  Border _padding;
  ChildAlignment _alignment = ChildAlignment::UpperLeft;
  LayoutNeeds _needs[2];
  Vector2 _arrangedSize;  // own size at the last layout pass
};

}  // namespace Engine
