#include "framework/ui/grids/SmartTemplateSpawner.h"

#include <algorithm>

#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/lists/slots/SlotsInternal.h"

namespace Halvik {

void SmartTemplateSpawner::SetTemplate(SceneObject* slotTemplate, SceneObject& parent) {
  _template = slotTemplate;
  _parent = &parent;
}

void SmartTemplateSpawner::EnsureElementsCount(int minimalTargetAmount, const SlotType& type) {
  if (minimalTargetAmount != _activeCount) EnsureCorrectElementsAreActive(minimalTargetAmount, type);
}

void SmartTemplateSpawner::EnsureCorrectElementsAreActive(int minimalTargetAmount, const SlotType& type) {
  std::erase_if(_elements, [](const InfinityGridElement& element) { return !element.Behaviour; });
  while (static_cast<int>(_elements.size()) < minimalTargetAmount) {
    Component* slot = SlotsInternal::CreateSlot(type, _template.Get(), _parent.Get());
    if (slot == nullptr) break;
    _elements.push_back({slot, -1});
    slot->Host().SetName("spawned " + std::to_string(_elements.size()));
  }
  _activeCount = std::min(minimalTargetAmount, static_cast<int>(_elements.size()));
  for (std::size_t i = static_cast<std::size_t>(_activeCount); i < _elements.size(); ++i) {
    ChangeActive(&_elements[i].Object(), false);
    _elements[i].Index = -1;
  }
}

void SmartTemplateSpawner::SetupElements(int offset, int totalElementsCount) {
  const int turn = ++_turn;
  ShowingRangeEventArg range;
  for (int i = 0; i < _activeCount; ++i) {
    InfinityGridElement& element = _elements[static_cast<std::size_t>(i)];
    const int index = totalElementsCount > 0 ? (offset + i) % totalElementsCount : offset + i;
    if (i == 0) range.Min = index;
    range.Max = index;
    if (!element.Behaviour || std::exchange(element.Index, index) == index) continue;
    const InfinityGridElement now = element;
    SetupObjectEvent.Invoke(now);
    if (turn != _turn) return;  // the handler rebuilt or cleared the grid
    if (now.Behaviour) ChangeActive(&now.Object(), true);
  }
  ShowingRange.Invoke(range);
}

// Also updates the sibling order, which determines the draw order.
void SmartTemplateSpawner::MoveWithin(int from, int to) {
  const InfinityGridElement& moved = _elements[static_cast<std::size_t>(from)];
  const InfinityGridElement& target = _elements[static_cast<std::size_t>(to)];
  if (moved.Behaviour && target.Behaviour) moved.Object().SetSiblingIndex(target.Object().SiblingIndex());
  const auto first = _elements.begin();
  if (from < to) {
    std::rotate(first + from, first + from + 1, first + to + 1);
  } else {
    std::rotate(first + to, first + from, first + from + 1);
  }
}
void SmartTemplateSpawner::MoveElementsToBack(int itemsCount) {
  const int last = static_cast<int>(_elements.size()) - 1;
  if (itemsCount > last) return;
  for (int i = 0; i < itemsCount; ++i) MoveWithin(0, last);
}
void SmartTemplateSpawner::MoveElementsToFront(int itemsCount) {
  const int last = static_cast<int>(_elements.size()) - 1;
  if (itemsCount > last) return;
  for (int i = 0; i < itemsCount; ++i) MoveWithin(last, 0);
}

void SmartTemplateSpawner::ClearIndexCache() {
  for (InfinityGridElement& element : _elements) element.Index = -1;
}

void SmartTemplateSpawner::Clear() {
  ++_turn;
  _activeCount = 0;
  for (const InfinityGridElement& element : std::exchange(_elements, {})) SlotsInternal::DestroySlot(element.Behaviour);
}

}  // namespace Halvik
