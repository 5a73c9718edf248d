/*
 * Sizes the cells of a grid so that its active children fill an area at the template's aspect
 * ratio. ResizeGrid builds a calculator from the area, spacing and padding, asks it for one
 * division by columns and one by rows, applies the size limits to both and writes the chosen
 * constraint and cell size to the grid. The calculator tries line lengths from one cell upwards;
 * each trial derives the cell size from one axis and checks for overflow on the other. MarkDirty
 * only requests a layout pass, which then calls ResizeGrid.
 */
#include "framework/ui/layout/AdaptiveGridCellResizer.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/GridGroup.h"
#include "engine/ui/layout/Layout.h"
#include "framework/ui/layout/Positioning.h"

namespace Halvik {

using Calculator = AdaptiveGridCellSizeCalculator;
using SpacingMode = AdaptiveGridCellResizer::SpacingMode;
ENUM(SpacingMode, AlongWidth, AlongHeight, Best);

TYPE(AdaptiveGridCellResizer, Component) {
  Field("_grid", &AdaptiveGridCellResizer::_grid);
  Field("_gridElementTemplate", &AdaptiveGridCellResizer::_gridElementTemplate);
  Field("_spacingMode", &AdaptiveGridCellResizer::_spacingMode);
  Field("_allowOnlyFullLines", &AdaptiveGridCellResizer::_allowOnlyFullLines);
  Field("_minCellSize", &AdaptiveGridCellResizer::_minCellSize);
  Field("_maxCellSize", &AdaptiveGridCellResizer::_maxCellSize);
  Field("_useCustomGridDimensions", &AdaptiveGridCellResizer::_useCustomGridDimensions);
  Field("_gridDimensionsRect", &AdaptiveGridCellResizer::_gridDimensionsRect).Optional();
  Handler("ResizeGrid", &AdaptiveGridCellResizer::ResizeGrid);
}

// Only the mode's own axis of the share counts; the other side follows from the ratio. With 3
// cells along a width of 320, a spacing of 10 and no padding, each is (320 - 20) / 3 = 100 wide,
// and 50 high at a ratio of 2.
Vector2 Calculator::GetCellSize(SpacingMode mode, int sizeDivider) const {
  const auto count = static_cast<float>(sizeDivider);
  const Vector2 share = (_viewport - _spacing * (count - 1) - _padding) / count;
  return mode == SpacingMode::AlongWidth ? Vector2{share.X, share.X / _elementSizeRatio}
                                         : Vector2{share.Y * _elementSizeRatio, share.Y};
}

// Returns the room left across the lines, negative on overflow. The number of lines is rounded up:
// 7 elements at 3 per line need (7 + 2) / 3 = 3 lines.
float Calculator::EmptySpace(SpacingMode mode, int elementsCount, int divider) const {
  const auto lines = static_cast<float>((elementsCount + divider - 1) / divider);
  const Vector2 left = _viewport - GetCellSize(mode, divider) * lines - _spacing * (lines - 1) - _padding;
  return mode == SpacingMode::AlongWidth ? left.Y : left.X;
}

// Cells shrink as the divider grows, so the first one that fits can be returned. With only full
// lines allowed, 6 elements try 1, 2 and 3 per line.
int Calculator::GetSizeDividerWithSmallestEmptySpace(SpacingMode mode, int elementsCount) const {
  for (int divider = 1; divider < elementsCount; ++divider) {
    if (_allowOnlyFullLines && elementsCount % divider != 0) continue;
    if (EmptySpace(mode, elementsCount, divider) >= -EPSILON) return divider;
  }
  // No smaller divider fits, or there is a single element: everything goes on one line, without a
  // check that it fits across.
  return elementsCount;
}

Calculator::Division Calculator::GetCellSizeForElementsCount(SpacingMode mode, int elementsCount) const {
  const int divider = GetSizeDividerWithSmallestEmptySpace(mode, elementsCount);
  return {divider, GetCellSize(mode, divider)};
}

Vector2 AdaptiveGridCellResizer::Constrained(Vector2 cellSize) const {
  // For an empty area, keep the aspect ratio so that the minimum size can be applied.
  if (!(cellSize.X > 0)) cellSize = _gridElementTemplate->Rect().Size() * 0.0001f;
  // Each limit scales both sides, which keeps the ratio. The maximum is applied last and wins: 50
  // x 25 with a minimum height of 50 becomes 100 x 50, and a maximum width of 80 then makes it 80
  // x 40.
  if (_minCellSize.X > 0 && cellSize.X < _minCellSize.X) cellSize = cellSize * (_minCellSize.X / cellSize.X);
  if (_minCellSize.Y > 0 && cellSize.Y < _minCellSize.Y) cellSize = cellSize * (_minCellSize.Y / cellSize.Y);
  if (_maxCellSize.X > 0 && cellSize.X > _maxCellSize.X) cellSize = cellSize * (_maxCellSize.X / cellSize.X);
  if (_maxCellSize.Y > 0 && cellSize.Y > _maxCellSize.Y) cellSize = cellSize * (_maxCellSize.Y / cellSize.Y);
  return cellSize;
}

void AdaptiveGridCellResizer::ResizeGrid() {
  if (!_grid || !_gridElementTemplate) return;
  const int count = TransformExtensions::ChildCountActive(_grid->Host());
  const Vector2 shape = _gridElementTemplate->Rect().Size();
  // A count of 0 would end up as a divider of 0, and the template's ratio is itself a divisor in
  // GetCellSize.
  if (count == 0 || shape.X <= 0 || shape.Y <= 0) return;
  const bool isCustom = _useCustomGridDimensions && _gridDimensionsRect;
  const SceneObject& area = isCustom ? *_gridDimensionsRect : _grid->Host();
  const Border& padding = _grid->Padding();
  const Calculator calculator(shape.X / shape.Y, area.Rect().Width(), area.Rect().Height(), _allowOnlyFullLines,
                              _grid->Spacing().X, padding.Left + padding.Right, _grid->Spacing().Y,
                              padding.Top + padding.Bottom);

  const auto columns = calculator.GetCellSizeForElementsCount(Calculator::SpacingMode::AlongWidth, count);
  const auto rows = calculator.GetCellSizeForElementsCount(Calculator::SpacingMode::AlongHeight, count);
  const Vector2 byColumns = Constrained(columns.CellSize);
  const Vector2 byRows = Constrained(rows.CellSize);
  // Best compares the sizes after the limits, so it judges what the grid would really get. A tie
  // goes to columns.
  const bool isByRows = _spacingMode == SpacingMode::AlongHeight ||
                        (_spacingMode == SpacingMode::Best && byRows.Length() > byColumns.Length());
  _grid->SetConstraint(isByRows ? GridConstraint::FixedRowCount : GridConstraint::FixedColumnCount,
                       isByRows ? rows.Divider : columns.Divider);
  _grid->SetCellSize(isByRows ? byRows : byColumns);
}

void AdaptiveGridCellResizer::MarkDirty() {
  if (IsRunning() && _grid) Layout::MarkDirty(_grid->Host());
}

}  // namespace Halvik
