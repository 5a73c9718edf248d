#pragma once

#include "engine/ui/layout/LayoutGroup.h"

namespace Zemlo {

// Scales a child of fixed size to fill this object, so that a view keeps its proportions at any size.
class ScaleContentToFit : public Component {
 protected:
  void OnEnable() override { Fit(); }
  void OnRectChanged() override { Fit(); }

 private:
  friend struct ScaleContentToFitType;
  void Fit();

  Ref<SceneObject> _content;
};

// Arranges equal cells in centred rows of nearly the same length, e.g. seven as four and three. If there is not enough
// room, the cells become smaller.
class BalancedGridGroup : public LayoutGroup {
 public:
  void SetCellSize(Vector2 size) { Set(_cellSize, size); }

  void CalculateLayoutInputHorizontal() override;
  void CalculateLayoutInputVertical() override;
  void SetLayoutHorizontal() override;
  void SetLayoutVertical() override;

 private:
  friend struct BalancedGridGroupType;

  struct Plan {
    int Count = 0;
    int Rows = 0;
    int Columns = 0;  // in the longest row
  };
  Plan CurrentPlan() const;
  float LengthOf(int axis, const Plan& plan) const;  // at the preferred size
  float ScaleOn(int axis, const Plan& plan) const;

  Vector2 _cellSize{200, 200};
  float _spacing = 0;
  int _longestRow = 4;
  bool _fillsWidth = false;  // rows may exceed _longestRow where they fit at full size
};

}  // namespace Zemlo
