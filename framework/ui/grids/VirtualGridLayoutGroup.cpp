#include "framework/ui/grids/VirtualGridLayoutGroup.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"
#include "engine/ui/layout/Layout.h"
#include "framework/core/Services.h"

namespace Halvik {

using OverrideSize = VirtualGridLayoutGroup::OverrideSize;
ENUM(OverrideSize, None, UseScreenSize, UseRectTransformSize);

TYPE(VirtualGridLayoutGroup, GridGroup) {
  Field("_OverrideCellWidth", &VirtualGridLayoutGroup::_overrideCellWidth);
  Field("_OverrideCellHeight", &VirtualGridLayoutGroup::_overrideCellHeight);
}
TYPE(VirtualGridLayoutGroupRealizerHelper, Component) {
  Field("_childrenCount", &VirtualGridLayoutGroupRealizerHelper::_childrenCount);
  Field("_childrenOffset", &VirtualGridLayoutGroupRealizerHelper::_childrenOffset);
  Field("_grid", &VirtualGridLayoutGroupRealizerHelper::_grid).OrOnSameObject();
  Handler("Setup", &VirtualGridLayoutGroupRealizerHelper::Setup);
}

namespace {

// An inclusive range of cells along one axis.
struct Span {
  int First;
  int Last;

  int Length() const { return std::max(Last - First + 1, 0); }
};
Span SpanWithin(float low, float high, float start, float step, float size, int cells, bool isReversed) {
  if (!(step > 0)) return {0, cells - 1};
  const auto most = static_cast<float>(cells);
  const int first = static_cast<int>(std::clamp(std::floor((low - start - size) / step) + 1, 0.f, most));
  const int last = static_cast<int>(std::clamp(std::ceil((high - start) / step) - 1, -1.f, most - 1));
  return isReversed ? Span{cells - 1 - last, cells - 1 - first} : Span{first, last};
}

}  // namespace

void VirtualGridLayoutGroup::Setup(int childrenCount) {
  childrenCount = std::max(childrenCount, 0);
  if (std::exchange(_childrenCount, childrenCount) != childrenCount) MarkDirty();
}

void VirtualGridLayoutGroup::PlaceInCell(SceneObject& object, int cell) const {
  const Vector2 place = Plan().PlaceOf(cell);
  Place(object, 0, place.X, CellSize().X);
  Place(object, 1, place.Y, CellSize().Y);
}

void VirtualGridLayoutGroup::ApplyToRectTransforms(std::span<SceneObject* const> elements) const {
  int cell = 0;
  for (SceneObject* element : elements) {
    if (cell == _childrenCount) {
      Services::Log()->Info(
          Format("Real rect transform count > virtual rect transforms count\nVirtuals count: {0}\nReals count: {1}",
                 _childrenCount, elements.size()));
      return;
    }
    if (element != nullptr) PlaceInCell(*element, cell);
    ++cell;
  }
}

VirtualGridLayoutGroup::CellRange VirtualGridLayoutGroup::CellsWithin(const SceneObject& viewport) const {
  const GridPlan plan = Plan();
  if (plan.Count == 0) return {};
  const RectTransform& own = Host().Rect();
  const auto corners = viewport.Rect().WorldCorners();
  const Vector2 a = own.ToLocal(corners[0]);
  const Vector2 b = own.ToLocal(corners[2]);
  const Rect around = own.LocalRect();
  const Span columns = SpanWithin(std::min(a.X, b.X) - around.X, std::max(a.X, b.X) - around.X, plan.Start.X,
                                  plan.Step.X, CellSize().X, plan.Columns, plan.IsFromRight);
  const Span rows = SpanWithin(around.Top() - std::max(a.Y, b.Y), around.Top() - std::min(a.Y, b.Y), plan.Start.Y,
                               plan.Step.Y, CellSize().Y, plan.Rows, plan.IsFromBottom);
  if (columns.Length() == 0 || rows.Length() == 0) return {};

  const Span& lines = plan.RunsAcross ? rows : columns;
  const Span& places = plan.RunsAcross ? columns : rows;
  // The last line may be incomplete.
  const int lastLine = (plan.Count - 1) / plan.PerLine;
  const int lastPlace = (plan.Count - 1) % plan.PerLine;
  const int missing = lines.Last == lastLine ? std::clamp(places.Last - lastPlace, 0, places.Length()) : 0;
  const int count = lines.Length() * places.Length() - missing;
  return {count == 0 ? 0 : lines.First * plan.PerLine + places.First, count};
}

float VirtualGridLayoutGroup::OverriddenSize(OverrideSize source, int axis, float otherwise) {
  if (source == OverrideSize::None) return otherwise;
  if (source == OverrideSize::UseRectTransformSize) return OwnSize(axis) - PaddingOf(axis);
  constexpr Vector2 fallback{640, 1136};
  const RectTransform* canvas = CanvasRootRect();
  const Vector2 size = canvas == nullptr ? fallback : canvas->Size();
  return axis == 0 ? size.X : size.Y;
}

void VirtualGridLayoutGroup::SetLayout() {
  SetCellSize(
      {OverriddenSize(_overrideCellWidth, 0, CellSize().X), OverriddenSize(_overrideCellHeight, 1, CellSize().Y)});
}
void VirtualGridLayoutGroup::OnEnable() {
  Screen::Resized().Add(this, &VirtualGridLayoutGroup::SetLayout);  // the cells may be as large as the screen
  SetLayout();
  GridGroup::OnEnable();
}
void VirtualGridLayoutGroup::OnDisable() {
  Screen::Resized().Remove(this, &VirtualGridLayoutGroup::SetLayout);
  GridGroup::OnDisable();
}
void VirtualGridLayoutGroup::OnRectChanged() {
  SetLayout();
  GridGroup::OnRectChanged();
}

void VirtualGridLayoutGroupRealizer::SetupGrid(VirtualGridLayoutGroup& grid, int childrenCount, int childrenOffset) {
  grid.Setup(childrenCount);
  Layout::ForceRebuild(grid.Host());
  std::vector<SceneObject*> elements(static_cast<std::size_t>(std::max(childrenOffset, 0)));
  for (const auto& child : grid.Host().Children()) elements.push_back(child.get());
  grid.ApplyToRectTransforms(elements);
}

void VirtualGridLayoutGroupRealizerHelper::Setup() {
  if (!_grid) _grid = Host().GetComponent<VirtualGridLayoutGroup>();
  if (_grid) VirtualGridLayoutGroupRealizer::SetupGrid(*_grid, _childrenCount, _childrenOffset);
}

}  // namespace Halvik
