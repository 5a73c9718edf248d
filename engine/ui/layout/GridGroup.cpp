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

float GridGroup::LengthOf(int axis, int cells) const {
  return static_cast<float>(cells) * Along(axis, _cellSize) +
         static_cast<float>(std::max(cells - 1, 0)) * Along(axis, _spacing);
}

int GridGroup::CellsThatFit(int axis) const {
  constexpr float kSlack = 0.001f;
  constexpr float kMost = 10000;
  const float step = Along(axis, _cellSize) + Along(axis, _spacing);
  if (!(step > 0)) return static_cast<int>(kMost);
  const float room = OwnSize(axis) - PaddingOf(axis) + Along(axis, _spacing) + kSlack;
  return static_cast<int>(std::clamp(std::floor(room / step), 1.f, kMost));
}

void GridGroup::CalculateLayoutInputHorizontal() {
  const int count = static_cast<int>(LaidOutChildren().size());
  const int fixed = std::max(_constraintCount, 1);
  int least = 1;
  int preferred = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
  if (_constraint == GridConstraint::FixedColumnCount) least = preferred = fixed;
  if (_constraint == GridConstraint::FixedRowCount) least = preferred = DivideUp(count, fixed);
  SetNeeds(0, {PaddingOf(0) + LengthOf(0, least), PaddingOf(0) + LengthOf(0, preferred), 0});
}

void GridGroup::CalculateLayoutInputVertical() {
  const int count = static_cast<int>(LaidOutChildren().size());
  const int fixed = std::max(_constraintCount, 1);
  int rows = DivideUp(count, CellsThatFit(0));
  if (_constraint == GridConstraint::FixedColumnCount) rows = DivideUp(count, fixed);
  if (_constraint == GridConstraint::FixedRowCount) rows = fixed;
  const float height = PaddingOf(1) + LengthOf(1, rows);
  SetNeeds(1, {height, height, 0});
}

void GridGroup::SetLayoutHorizontal() {
  for (SceneObject* child : LaidOutChildren()) Place(*child, 0, PaddingBefore(0), _cellSize.X);
}

void GridGroup::SetLayoutVertical() {
  const std::vector<SceneObject*> children = LaidOutChildren();
  const int count = static_cast<int>(children.size());
  if (count == 0) return;
  const int fixed = std::max(_constraintCount, 1);
  int columns = CellsThatFit(0);
  int rows = CellsThatFit(1);
  if (_constraint == GridConstraint::FixedColumnCount) {
    columns = fixed;
    rows = DivideUp(count, fixed);
  } else if (_constraint == GridConstraint::FixedRowCount) {
    rows = fixed;
    columns = DivideUp(count, fixed);
  }

  const bool runsAcross = _startAxis == GridAxis::Horizontal;
  const int perLine = runsAcross ? columns : rows;
  const int usedColumns = runsAcross ? std::min(columns, count) : DivideUp(count, perLine);
  const int usedRows = runsAcross ? DivideUp(count, perLine) : std::min(rows, count);
  const Vector2 start{StartOf(0, LengthOf(0, usedColumns)), StartOf(1, LengthOf(1, usedRows))};
  const bool fromRight = static_cast<int>(_startCorner) % 2 == 1;
  const bool fromBottom = static_cast<int>(_startCorner) / 2 == 1;
  for (int i = 0; i < count; ++i) {
    int column = runsAcross ? i % perLine : i / perLine;
    int row = runsAcross ? i / perLine : i % perLine;
    if (fromRight) column = usedColumns - 1 - column;
    if (fromBottom) row = usedRows - 1 - row;
    SceneObject& child = *children[static_cast<std::size_t>(i)];
    Place(child, 0, start.X + (_cellSize.X + _spacing.X) * static_cast<float>(column), _cellSize.X);
    Place(child, 1, start.Y + (_cellSize.Y + _spacing.Y) * static_cast<float>(row), _cellSize.Y);
  }
}

}  // namespace Engine
