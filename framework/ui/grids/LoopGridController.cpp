/*
 * Shows a long list with few slots by reusing those that scroll out of view. Setup stores the slot
 * type, sizes the virtual grid and fills the visible cells; afterwards LateUpdate repeats the
 * filling whenever the viewport or the grid has moved. The grid works out which cells are visible,
 * the spawner supplies the slots, and this class keeps the two in step. For looping, the entries
 * are repeated over more cells.
 */
#include "framework/ui/grids/LoopGridController.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/ui/layout/Layout.h"
#include "framework/core/Services.h"
#include "framework/ui/grids/VirtualGridLayoutGroup.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"

namespace Halvik {

TYPE(InfinityGridElement, void) {}
TYPE(ShowingRangeEventArg, void) {}
TYPE(InfinityGridControllerBase, Component) {}
TYPE(LoopGridController, InfinityGridControllerBase) {
  Field("VirtualGrid", &LoopGridController::_virtualGrid).OrOnSameObject();
  Field("Scroll", &LoopGridController::_scroll).Unless("CustomViewport");
  Field("PrefabTemplate", &LoopGridController::_prefabTemplate).SlotTemplate();
  Field("Looping", &LoopGridController::_looping);
  Field("FakeLoopingCount", &LoopGridController::_fakeLoopingCount);
  Field("CustomViewport", &LoopGridController::_customViewport).Optional();
  Field("ClearPoolOnDisable", &LoopGridController::_clearPoolOnDisable);
  Field("ScrollRectSnap", &LoopGridController::_scrollRectSnap).Optional();
  Event("onRebuilt", &LoopGridController::LoopGridRebuiltEvent);
}

LoopGridController::LoopGridController() {
  _spawner.SetupObjectEvent.Add(this, [this](const InfinityGridElement& element) { SetupObjectEvent.Invoke(element); });
  _spawner.ShowingRange.Add(this, [this](const ShowingRangeEventArg& range) { ShowingRange.Invoke(range); });
}

// A custom viewport takes precedence over the scroll's. With neither, no slots are updated.
const SceneObject* LoopGridController::Viewport() const {
  if (_customViewport) return _customViewport.Get();
  return _scroll ? &_scroll->Viewport() : nullptr;
}

void LoopGridController::InternalSetup(const SlotType& type) {
  if (Services::Initialized()) {
    Services::Log()->Info(
        Format("Calling internal init on loop grid: {0}, hierarchy: {1}", Host().Name(), ScenePath()));
  }
  if (!_virtualGrid) _virtualGrid = Host().GetComponent<VirtualGridLayoutGroup>();
  if (!_virtualGrid) return;
  // Must be set before SpawnElements, which ends in an update that dereferences it.
  _slotType.emplace(type);
  _spawner.SetTemplate(_prefabTemplate.Get(), Host());
  SpawnElements(ElementsCount());
  LoopGridRebuiltEvent.Invoke();
}

void LoopGridController::SpawnElements(int count) {
  // Ten entries with a looping count of 5 give 50 cells; a count below 1 is treated as 1.
  const int cells = _looping ? count * std::max(_fakeLoopingCount, 1) : count;
  _virtualGrid->Setup(cells);
  Layout::ForceRebuild(_scroll && _scroll->Content() != nullptr ? *_scroll->Content() : Host());
  // An incomplete last row shares the previous row's snap point.
  if (_scrollRectSnap) _scrollRectSnap->OverrideChildrenCount(cells / CellsInSnapPoint());
  _spawner.ClearIndexCache();
  UpdateVisibleElements();
}

// A flexible grid has no fixed row length, so each cell is its own snap point. With 3 cells to a
// row, 7 cells give 7 / 3 = 2 points.
int LoopGridController::CellsInSnapPoint() const {
  return _virtualGrid->Constraint() == GridConstraint::Flexible ? 1 : _virtualGrid->ConstraintCount();
}

void LoopGridController::LateUpdate() {
  if (_slotType && _virtualGrid && HasMoved()) UpdateVisibleElements();
}
bool LoopGridController::HasMoved() {
  const SceneObject* viewport = Viewport();
  if (viewport == nullptr) return false;
  const std::pair seen(viewport->Rect().Version(), Host().Rect().Version());
  // Stores the new versions while comparing, so one movement causes one update.
  return std::exchange(_seenPlaces, seen) != seen;
}

void LoopGridController::UpdateVisibleElements() {
  const SceneObject* viewport = Viewport();
  if (viewport == nullptr) return;
  const auto [offset, count] = _virtualGrid->CellsWithin(*viewport);
  // If the first visible cell goes from 6 to 9, the result is 3 and that many slots move to the
  // back; scrolling the other way moves them to the front. This keeps the slots in cell order,
  // which the placement below relies on.
  const int moved = offset - std::exchange(_prevOffset, offset);
  if (moved > 0) _spawner.MoveElementsToBack(moved);
  if (moved < 0) _spawner.MoveElementsToFront(-moved);
  if (moved == 0) {
    _spawner.EnsureElementsCount(count, *_slotType);
  } else {
    _spawner.EnsureCorrectElementsAreActive(count, *_slotType);
  }
  for (int i = 0; i < _spawner.ActiveElementsCounts(); ++i) {
    const InfinityGridElement& element = _spawner.SpawnedElements()[static_cast<std::size_t>(i)];
    if (element.Behaviour) _virtualGrid->PlaceInCell(element.Object(), offset + i);
  }
  const bool hasOtherCount = std::exchange(_prevVisibleElements, count) != count;
  _spawner.SetupElements(offset, ElementsCount());
  // Raised last, so listeners find the slots already placed and set up.
  if (hasOtherCount) ItemsActiveChangedEvent.Invoke();
  if (moved != 0) ItemsAnchoredPositionsChangedEvent.Invoke();
}

// When looping, entry 3 of 10 with 5 repetitions snaps to 3 + 10 * 2 = 23. Otherwise, with 3 cells
// to a row, entry 7 snaps to point 2.
void LoopGridController::Snap(int elementIndex, bool instant) {
  if (!_scrollRectSnap || !_virtualGrid) return;
  // Snap to the middle repetition, to leave room for scrolling both ways.
  const int target =
      _looping ? elementIndex + ElementsCount() * (_fakeLoopingCount / 2) : elementIndex / CellsInSnapPoint();
  _scrollRectSnap->Snap(target, instant);
}

int LoopGridController::GetCurrentElementIndex() const {
  // Maps a repetition back to its entry, 23 to 3 for ten entries; the count check prevents a
  // modulo by zero.
  return _scrollRectSnap && ElementsCount() > 0 ? std::max(_scrollRectSnap->GetCurrentIndex(), 0) % ElementsCount() : 0;
}

SceneObject* LoopGridController::GetElementAtIndex(int index) const {
  const auto& elements = _spawner.SpawnedElements();
  const auto found = std::ranges::find(elements, index, &InfinityGridElement::Index);
  // Hidden slots carry index -1, so a negative index must not count as a match.
  return index < 0 || found == elements.end() || !found->Behaviour ? nullptr : &found->Object();
}

void LoopGridController::ClearSpawnerIndexCache() {
  _spawner.ClearIndexCache();
  _seenPlaces = {};
}

void LoopGridController::Clear() {
  // Without a slot type LateUpdate does nothing until the next Setup.
  _slotType.reset();
  _spawner.Clear();
}
void LoopGridController::OnDisable() {
  if (_clearPoolOnDisable) Clear();
}

}  // namespace Halvik
