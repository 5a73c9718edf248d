#include "framework/ui/grids/LoopGridController.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/ui/layout/Layout.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/grids/VirtualGridLayoutGroup.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"

namespace Halvik {

TYPE(InfinityGridElement, void) {}
TYPE(ShowingRangeEventArg, void) {}
TYPE(InfinityGridControllerBase, Component) {}
TYPE(LoopGridController, InfinityGridControllerBase) {
  Field("VirtualGrid", &LoopGridController::_virtualGrid);
  Field("Scroll", &LoopGridController::_scroll);
  Field("PrefabTemplate", &LoopGridController::_prefabTemplate);
  Field("Looping", &LoopGridController::_looping);
  Field("FakeLoopingCount", &LoopGridController::_fakeLoopingCount);
  Field("CustomViewport", &LoopGridController::_customViewport);
  Field("ClearPoolOnDisable", &LoopGridController::_clearPoolOnDisable);
  Field("ScrollRectSnap", &LoopGridController::_scrollRectSnap);
  Event("onRebuilt", &LoopGridController::LoopGridRebuiltEvent);
}

int LoopGridController::Copies() const {
  return _looping ? std::max(_fakeLoopingCount, 1) : 1;
}
const SceneObject* LoopGridController::Viewport() const {
  if (_customViewport) return _customViewport.Get();
  return _scroll ? &_scroll->Viewport() : nullptr;
}

void LoopGridController::InternalSetup(const SlotType& type) {
  if (!_virtualGrid) _virtualGrid = Host().GetComponent<VirtualGridLayoutGroup>();
  if (!_virtualGrid) return;
  _slotType.emplace(type);
  _virtualGrid->Setup(ElementsCount() * Copies());
  Layout::ForceRebuild(_scroll && _scroll->Content() != nullptr ? *_scroll->Content() : Host());
  _spawner.ClearIndexCache();
  UpdateVisibleElements();
  if (_scrollRectSnap) _scrollRectSnap->OverrideChildrenCount(PointsToSnap());
  LoopGridRebuiltEvent.Invoke();
}

// Whole rows or columns: an incomplete last one is reached with the one before it.
int LoopGridController::PointsToSnap() const {
  const int cells = ElementsCount() * Copies();
  return _virtualGrid->Constraint() == GridConstraint::Flexible ? cells : cells / _virtualGrid->ConstraintCount();
}

void LoopGridController::LateUpdate() {
  if (_slotType && _virtualGrid && HasMoved()) UpdateVisibleElements();
}
bool LoopGridController::HasMoved() {
  const SceneObject* viewport = Viewport();
  if (viewport == nullptr) return false;
  const std::pair seen(viewport->Rect().Version(), Host().Rect().Version());
  return std::exchange(_seenPlaces, seen) != seen;
}

void LoopGridController::UpdateVisibleElements() {
  const SceneObject* viewport = Viewport();
  if (viewport == nullptr) return;
  const auto [offset, count] = _virtualGrid->CellsWithin(*viewport);
  const int moved = offset - _previousOffset;
  if (moved > 0) _spawner.MoveElementsToBack(moved);
  if (moved < 0) _spawner.MoveElementsToFront(-moved);
  if (moved != 0 || count != _spawner.ActiveElementsCount()) {
    _spawner.EnsureElementsCount(count, *_slotType, _prefabTemplate.Get(), &Host());
  }
  SetupSlots(offset);
  if (std::exchange(_previousCount, count) != count) ItemsActiveChangedEvent.Invoke();
  if (std::exchange(_previousOffset, offset) != offset) ItemsAnchoredPositionsChangedEvent.Invoke();
}

void LoopGridController::SetupSlots(int offset) {
  ShowingRangeEventArg range;
  for (int i = 0; i < _spawner.ActiveElementsCount(); ++i) {
    InfinityGridElement& element = _spawner.SpawnedElements()[static_cast<std::size_t>(i)];
    if (!element.Behaviour) continue;
    const int index = (offset + i) % std::max(ElementsCount(), 1);
    _virtualGrid->PlaceInCell(element.Object(), offset + i);
    if (std::exchange(element.Index, index) != index) {
      const InfinityGridElement now = element;  // a handler may clear the grid
      SetupObjectEvent.Invoke(now);
      if (now.Behaviour) ChangeActive(&now.Object(), true);
    }
    if (i == 0) range.Min = index;
    range.Max = index;
  }
  ShowingRange.Invoke(range);
}

void LoopGridController::Snap(int elementIndex, bool instant) {
  if (!_scrollRectSnap || !_virtualGrid) return;
  int target = elementIndex;
  if (_looping) {
    target += ElementsCount() * (_fakeLoopingCount / 2);  // in the middle there is room on both sides
  } else if (_virtualGrid->Constraint() != GridConstraint::Flexible) {
    target /= _virtualGrid->ConstraintCount();
  }
  _scrollRectSnap->Snap(target, instant);
}

int LoopGridController::GetCurrentElementIndex() const {
  return _scrollRectSnap && ElementsCount() > 0 ? std::max(_scrollRectSnap->GetCurrentIndex(), 0) % ElementsCount() : 0;
}

SceneObject* LoopGridController::GetElementAtIndex(int index) const {
  const auto& elements = _spawner.SpawnedElements();
  const auto found = std::ranges::find(elements, index, &InfinityGridElement::Index);
  return index < 0 || found == elements.end() || !found->Behaviour ? nullptr : &found->Object();
}

void LoopGridController::ClearSpawnerIndexCache() {
  _spawner.ClearIndexCache();
  _seenPlaces = {};
}

void LoopGridController::Clear() {
  _slotType.reset();
  _spawner.Clear();
}
void LoopGridController::OnDisable() {
  if (_clearPoolOnDisable) Clear();
}

}  // namespace Halvik
