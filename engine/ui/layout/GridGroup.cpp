/*
 * Places children in equal cells, line by line. The two Calculate steps report how much room the
 * grid needs, and the two Set steps size and place the children. Plan turns the constraint, start
 * corner and axis into numbers, from which PlaceOf derives the offset of a cell. The steps must
 * run in the order of a layout pass, as the number of flexible rows depends on the width already
 * set.
 */
#include "engine/ui/layout/GridGroup.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

ENUM(GridConstraint, Flexible, FixedColumnCount, FixedRowCount);
ENUM(GridCorner, UpperLeft, UpperRight, LowerLeft, LowerRight);
ENUM(GridAxis, Horizontal, Vertical);

TYPE(GridGroup, LayoutGroup) {
  Field("cellSize", &GridGroup::_cellSize);
  Field("spacing", &GridGroup::_spacing);
  Field("constraint", &GridGroup::_constraint);
  Field("constraintCount", &GridGroup::_constraintCount);
  Field("startCorner", &GridGroup::_startCorner);
  Field("startAxis", &GridGroup::_startAxis);
}

namespace {

int DivideUp(int count, int by) {
  return (count + by - 1) / by;
}
float Along(int axis, Vector2 value) {
  return axis == 0 ? value.X : value.Y;
}

}  // namespace

void GridGroup::SetConstraint(GridConstraint constraint, int count) {
  Set(_constraint, constraint);
  Set(_constraintCount, std::max(count, 1));
}
void GridGroup::SetStart(GridCorner corner, GridAxis axis) {
  Set(_startCorner, corner);
  Set(_startAxis, axis);
}

// Three cells of 100 with a spacing of 10 take 320, as there are two gaps.
float GridGroup::LengthOf(int axis, int cells) const {
  return static_cast<float>(cells) * Along(axis, _cellSize) +
         static_cast<float>(std::max(cells - 1, 0)) * Along(axis, _spacing);
}

int GridGroup::CellsThatFit(int axis) const {
  constexpr float Slack = 0.001f;
  constexpr float MaxCells = 10000;
  const float step = Along(axis, _cellSize) + Along(axis, _spacing);
  if (!(step > 0)) return static_cast<int>(MaxCells);
  // One spacing is added because the last cell has no gap after it: with 320 inside the padding,
  // (320 + 10) / 110 gives 3 cells. The slack keeps a rounding error from losing the last one.
  const float room = OwnSize(axis) - PaddingOf(axis) + Along(axis, _spacing) + Slack;
  return static_cast<int>(std::clamp(std::floor(room / step), 1.f, MaxCells));
}

void GridGroup::CalculateLayoutInputHorizontal() {
  const int count = CellCount();
  const int fixed = ConstraintCount();
  int least = 1;
  // Aims at a square: 10 cells prefer 4 columns.
  int preferred = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
  if (_constraint == GridConstraint::FixedColumnCount) least = preferred = fixed;
  if (_constraint == GridConstraint::FixedRowCount) least = preferred = DivideUp(count, fixed);
  SetNeeds(0, {PaddingOf(0) + LengthOf(0, least), PaddingOf(0) + LengthOf(0, preferred), 0});
}

void GridGroup::CalculateLayoutInputVertical() {
  const int count = CellCount();
  const int fixed = ConstraintCount();
  int rows = DivideUp(count, CellsThatFit(0));
  if (_constraint == GridConstraint::FixedColumnCount) rows = DivideUp(count, fixed);
  if (_constraint == GridConstraint::FixedRowCount) rows = fixed;
  const float height = PaddingOf(1) + LengthOf(1, rows);
  SetNeeds(1, {height, height, 0});
}

void GridGroup::SetLayoutHorizontal() {
  // Children need their widths before their heights are calculated. The position is provisional,
  // because Plan also needs the grid's height.
  for (SceneObject* child : LaidOutChildren()) Place(*child, 0, PaddingBefore(0), _cellSize.X);
}

void GridGroup::SetLayoutVertical() {
  const GridPlan plan = Plan();
  int cell = 0;
  for (SceneObject* child : LaidOutChildren()) {
    const Vector2 place = plan.PlaceOf(cell++);
    Place(*child, 0, place.X, _cellSize.X);
    Place(*child, 1, place.Y, _cellSize.Y);
  }
}

GridPlan GridGroup::Plan() const {
  GridPlan plan{.Count = CellCount(), .Step = _cellSize + _spacing};
  const int fixed = ConstraintCount();
  int columns = CellsThatFit(0);
  int rows = CellsThatFit(1);
  if (_constraint == GridConstraint::FixedColumnCount) {
    columns = fixed;
    rows = DivideUp(plan.Count, fixed);
  } else if (_constraint == GridConstraint::FixedRowCount) {
    rows = fixed;
    columns = DivideUp(plan.Count, fixed);
  }
  plan.RunsAcross = _startAxis == GridAxis::Horizontal;
  // An empty grid with a fixed count can give 0 here, and the next line divides by this value.
  plan.PerLine = std::max(plan.RunsAcross ? columns : rows, 1);
  const int lines = DivideUp(plan.Count, plan.PerLine);
  // Counts occupied columns, so 2 children in a grid 4 wide are aligned as 2 columns.
  plan.Columns = plan.RunsAcross ? std::min(columns, plan.Count) : lines;
  plan.Rows = plan.RunsAcross ? lines : std::min(rows, plan.Count);
  plan.Start = {StartOf(0, LengthOf(0, plan.Columns)), StartOf(1, LengthOf(1, plan.Rows))};
  // Relies on the order of GridCorner: the right corners are 1 and 3, the lower ones 2 and 3.
  plan.IsFromRight = static_cast<int>(_startCorner) % 2 == 1;
  plan.IsFromBottom = static_cast<int>(_startCorner) / 2 == 1;
  return plan;
}

Vector2 GridPlan::PlaceOf(int cell) const {
  int column = RunsAcross ? cell % PerLine : cell / PerLine;
  int row = RunsAcross ? cell / PerLine : cell % PerLine;
  // Mirrors the index: with 3 per line and 3 columns, cell 5 is in column 2 and moves to column 0.
  if (IsFromRight) column = Columns - 1 - column;
  if (IsFromBottom) row = Rows - 1 - row;
  return Start + Step * Vector2{static_cast<float>(column), static_cast<float>(row)};
}

}  // namespace Engine
