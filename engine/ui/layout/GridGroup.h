#pragma once

#include "engine/math/Vector2.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace Engine {

enum class GridConstraint { Flexible, FixedColumnCount, FixedRowCount };
enum class GridCorner { UpperLeft, UpperRight, LowerLeft, LowerRight };
enum class GridAxis { Horizontal, Vertical };

// The cell positions of a grid with a given number of cells, filled line by line.
struct GridPlan {
  int Count = 0;
  int PerLine = 1;
  int Columns = 0;  // occupied columns
  int Rows = 0;
  Vector2 Start;  // offset of the first cell, right and down from the upper left corner
  Vector2 Step;
  bool RunsAcross = true;
  bool IsFromRight = false;
  bool IsFromBottom = false;

  Vector2 PlaceOf(int cell) const;
};

// Arranges children in a grid of equal cells.
class GridGroup : public LayoutGroup {
 public:
  Vector2 CellSize() const { return _cellSize; }
  void SetCellSize(Vector2 size) { Set(_cellSize, size); }
  Vector2 Spacing() const { return _spacing; }
  void SetSpacing(Vector2 spacing) { Set(_spacing, spacing); }
  GridConstraint Constraint() const { return _constraint; }
  int ConstraintCount() const { return std::max(_constraintCount, 1); }
  void SetConstraint(GridConstraint constraint, int count = 2);
  // Sets the corner of the first cell and the direction in which lines are filled.
  void SetStart(GridCorner corner, GridAxis axis);

  void CalculateLayoutInputHorizontal() override;
  void CalculateLayoutInputVertical() override;
  void SetLayoutHorizontal() override;
  void SetLayoutVertical() override;

 protected:
  virtual int CellCount() const { return static_cast<int>(LaidOutChildren().size()); }
  GridPlan Plan() const;

 private:
  friend struct GridGroupType;

  int CellsThatFit(int axis) const;
  float LengthOf(int axis, int cells) const;

  Vector2 _cellSize{100, 100};
  Vector2 _spacing;
  GridConstraint _constraint = GridConstraint::Flexible;
  int _constraintCount = 2;
  GridCorner _startCorner = GridCorner::UpperLeft;
  GridAxis _startAxis = GridAxis::Horizontal;
};

}  // namespace Engine
