#include "framework/ui/grids/SmartTemplateSpawner.h"

#include <algorithm>

#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/lists/slots/SlotsInternal.h"

namespace Halvik {

void SmartTemplateSpawner::EnsureElementsCount(int count, const SlotType& type, SceneObject* slotTemplate,
                                               SceneObject* parent) {
  std::erase_if(_elements, [](const InfinityGridElement& element) { return !element.Behaviour; });
  while (static_cast<int>(_elements.size()) < count) {
    Component* slot = SlotsInternal::CreateSlot(type, slotTemplate, parent);
    if (slot == nullptr) break;
    _elements.push_back({slot, -1});
    slot->Host().SetName("spawned " + std::to_string(_elements.size()));
  }
  _activeCount = std::min(count, static_cast<int>(_elements.size()));
  // Those that come into sight are switched on once they are set up.
  for (std::size_t i = static_cast<std::size_t>(_activeCount); i < _elements.size(); ++i) {
    ChangeActive(&_elements[i].Object(), false);
    _elements[i].Index = -1;
  }
}

// What is drawn on top follows the order too.
void SmartTemplateSpawner::MoveWithin(int from, int to) {
  SceneObject& target = _elements[static_cast<std::size_t>(to)].Object();
  _elements[static_cast<std::size_t>(from)].Object().SetSiblingIndex(target.SiblingIndex());
  const auto first = _elements.begin();
  if (from < to) {
    std::rotate(first + from, first + from + 1, first + to + 1);
  } else {
    std::rotate(first + to, first + from, first + from + 1);
  }
}
void SmartTemplateSpawner::MoveElementsToBack(int count) {
  const int last = static_cast<int>(_elements.size()) - 1;
  if (count > last) return;
  for (int i = 0; i < count; ++i) MoveWithin(0, last);
}
void SmartTemplateSpawner::MoveElementsToFront(int count) {
  const int last = static_cast<int>(_elements.size()) - 1;
  if (count > last) return;
  for (int i = 0; i < count; ++i) MoveWithin(last, 0);
}

void SmartTemplateSpawner::ClearIndexCache() {
  for (InfinityGridElement& element : _elements) element.Index = -1;
}

void SmartTemplateSpawner::Clear() {
  _activeCount = 0;
  for (const InfinityGridElement& element : std::exchange(_elements, {})) SlotsInternal::DestroySlot(element.Behaviour);
}

}  // namespace Halvik
