/*
 * Fits a child into its parent by scale, and arranges children in rows of nearly equal length. The
 * grid stores no result between layout steps: each one derives its plan again from the number of
 * children and the settings, so the steps agree as long as these and the size stay the same. The
 * vertical need depends on the width that the object has been given, so the horizontal pass has to
 * come first.
 */
#include "game/shell/items/ItemLayouts.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

TYPE(ScaleContentToFit, Component) {
  Field("_content", &ScaleContentToFit::_content);
}
TYPE(BalancedGridGroup, LayoutGroup) {
  Field("cellSize", &BalancedGridGroup::_cellSize);
  Field("spacing", &BalancedGridGroup::_spacing);
  Field("longestRow", &BalancedGridGroup::_longestRow);
  Field("fillsWidth", &BalancedGridGroup::_fillsWidth);
}

void ScaleContentToFit::Fit() {
  const Vector2 room = Host().Rect().Size();
  const Vector2 size = _content->Rect().Size();
  // The smaller ratio keeps both sides inside: content of 200 by 200 in a room of 300 by 100 gets
  // 0.5. Content without a size keeps its scale, which avoids a division by zero.
  if (size.X > 0 && size.Y > 0) _content->Rect().SetScale(std::min(room.X / size.X, room.Y / size.Y));
}

BalancedGridGroup::Plan BalancedGridGroup::CurrentPlan() const {
  Plan plan;
  plan.Count = static_cast<int>(LaidOutChildren().size());
  if (plan.Count == 0) return plan;
  // At least one cell per row, as the row count is divided by this.
  int longest = std::max(_longestRow, 1);
  if (_fillsWidth) {
    // A row of n cells has only n - 1 gaps, so one spacing is added to the room before dividing.
    // Cells of 200 with a spacing of 20 in a room of 640 give 660 / 220 = 3.
    const float room = OwnSize(0) - PaddingOf(0) + _spacing;
    longest = std::max(longest, static_cast<int>(room / (_cellSize.X + _spacing)));
  }
  // Both divisions round up. Seven children with at most four in a row give 10 / 4 = 2 rows, and 8
  // / 2 = 4 columns.
  plan.Rows = (plan.Count + longest - 1) / longest;
  plan.Columns = (plan.Count + plan.Rows - 1) / plan.Rows;
  return plan;
}

float BalancedGridGroup::LengthOf(int axis, const Plan& plan) const {
  const int cells = axis == 0 ? plan.Columns : plan.Rows;
  const float cell = axis == 0 ? _cellSize.X : _cellSize.Y;
  return static_cast<float>(cells) * cell + static_cast<float>(std::max(cells - 1, 0)) * _spacing;
}

float BalancedGridGroup::ScaleOn(int axis, const Plan& plan) const {
  const float length = LengthOf(axis, plan);
  // Cells shrink but never grow, and padding larger than the object gives 0 instead of a negative
  // scale. An empty grid has no length to divide by.
  return length <= 0 ? 1 : std::clamp((OwnSize(axis) - PaddingOf(axis)) / length, 0.f, 1.f);
}

void BalancedGridGroup::CalculateLayoutInputHorizontal() {
  SetNeeds(0, {0, PaddingOf(0) + LengthOf(0, CurrentPlan()), 0});
}

// Rows become lower as the width shrinks.
void BalancedGridGroup::CalculateLayoutInputVertical() {
  const Plan plan = CurrentPlan();
  SetNeeds(1, {0, PaddingOf(1) + LengthOf(1, plan) * ScaleOn(0, plan), 0});
}

// Nothing is placed yet, because the common scale also depends on the height. SetLayoutVertical
// places the children on both axes.
void BalancedGridGroup::SetLayoutHorizontal() {}

void BalancedGridGroup::SetLayoutVertical() {
  const Plan plan = CurrentPlan();
  // The tighter axis decides for both, so that cells keep their proportions.
  const float scale = std::min(ScaleOn(0, plan), ScaleOn(1, plan));
  const Vector2 cell = _cellSize * scale;
  const float spacing = _spacing * scale;
  const std::vector<SceneObject*> children = LaidOutChildren();
  float top = StartOf(1, LengthOf(1, plan) * scale);
  std::size_t next = 0;
  for (int row = 0; row < plan.Rows; ++row, top += cell.Y + spacing) {
    // The first rows take the remainder.
    const int inRow = plan.Count / plan.Rows + (row < plan.Count % plan.Rows ? 1 : 0);
    // Each row starts according to its own length, so a shorter one is centred by itself. The last
    // spacing is taken off because no cell follows it.
    float left = StartOf(0, static_cast<float>(inRow) * (cell.X + spacing) - spacing);
    for (int column = 0; column < inRow; ++column, left += cell.X + spacing) {
      SceneObject& child = *children[next++];
      Place(child, 0, left, cell.X);
      Place(child, 1, top, cell.Y);
    }
  }
}

}  // namespace Zemlo
