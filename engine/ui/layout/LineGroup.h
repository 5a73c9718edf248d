#pragma once

#include "engine/ui/layout/LayoutGroup.h"

namespace Engine {

// Arranges children in a single row or column.
class LineGroup : public LayoutGroup {
 public:
  float Spacing() const { return _spacing; }
  void SetSpacing(float spacing) { Set(_spacing, spacing); }
  // Whether the group resizes its children or keeps their current sizes.
  void SetControlsSize(bool width, bool height);
  // Whether leftover space also goes to children with no flexible size.
  void SetExpands(bool width, bool height);
  void SetReversed(bool isReversed) { Set(_isReversed, isReversed); }
  // Whether a child without a size, such as a list without rows, also takes no spacing.
  void SetSkipsEmpty(bool skipsEmpty) { Set(_skipsEmpty, skipsEmpty); }

  void CalculateLayoutInputHorizontal() override;
  void CalculateLayoutInputVertical() override;
  void SetLayoutHorizontal() override { Arrange(0); }
  void SetLayoutVertical() override { Arrange(1); }

 protected:
  explicit LineGroup(int lineAxis) : _lineAxis(lineAxis) {}

 private:
  friend struct LineGroupType;

  struct MeasuredChild {
    SceneObject* Object;
    LayoutNeeds Needs;
  };

  bool Controls(int axis) const { return axis == 0 ? _controlsWidth : _controlsHeight; }
  bool Expands(int axis) const { return axis == 0 ? _expandsWidth : _expandsHeight; }
  LayoutNeeds NeedsOf(const SceneObject& child, int axis) const;
  std::vector<MeasuredChild> Measure(int axis) const;
  std::vector<MeasuredChild> TakeMeasured(int axis);
  void Calculate(int axis);
  void Arrange(int axis);
  void ArrangeAlongLine(int axis);
  void ArrangeAcross(int axis);
  void Put(SceneObject& child, int axis, float start, float room);

  int _lineAxis;
  float _spacing = 0;
  bool _controlsWidth = true;
  bool _controlsHeight = true;
  bool _expandsWidth = false;
  bool _expandsHeight = false;
  bool _isReversed = false;
  bool _skipsEmpty = false;
  std::vector<MeasuredChild> _measured;  // by Calculate, for the Arrange that follows in the same layout pass
};

class HorizontalGroup : public LineGroup {
 public:
  HorizontalGroup() : LineGroup(0) {}
};

class VerticalGroup : public LineGroup {
 public:
  VerticalGroup() : LineGroup(1) {}
};

}  // namespace Engine
