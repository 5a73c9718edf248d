#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {

// Row by row from the upper left to the lower right corner.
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

// Base of all that arrange the children of their object. They count the active ones that don't ignore layout.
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
  // Axis 0 runs from the left, axis 1 from the top.
  struct Needs {
    float Min = 0;
    float Preferred = 0;
    float Flexible = kNothing;
  };

  // Something that the arrangement depends on is another one now.
  void MarkDirty();
  template <class T>
  void Set(T& value, T next) {
    if (value == next) return;
    value = std::move(next);
    MarkDirty();
  }

  // In their order; collected when widths are asked for.
  const std::vector<SceneObject*>& LaidOutChildren() const { return _children; }
  void CollectChildren();
  void SetNeeds(int axis, const Needs& needs) { _needs[axis] = needs; }

  float OwnSize(int axis) const;
  float PaddingBefore(int axis) const { return axis == 0 ? _padding.Left : _padding.Top; }
  float PaddingOf(int axis) const;
  // 0, 0.5 or 1: where children go that don't fill the axis.
  float AlignmentOn(int axis) const;
  // Where the first child begins when all of them together take `required`.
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

  Border _padding;
  ChildAlignment _alignment = ChildAlignment::UpperLeft;
  Needs _needs[2];
  std::vector<SceneObject*> _children;  // only while a layout runs
};

}  // namespace Engine
