/*
 * Keeps army units in the order given by the comparer, or in order of arrival without one. Add
 * finds the place for each new unit, so taking the first needs no search.
 */
#include "minigames/arithmetic_run/controller/SortedLinkedList.h"

#include <algorithm>

#include "minigames/arithmetic_run/view/army/ArmyUnit.h"

namespace Zemlo::ArithmeticRun {

void SortedLinkedList::Add(Ref<ArmyUnit> unit, Vector3 position) {
  // Goes before the first node that the new position precedes, or else to the end.
  const auto place =
      !_comparer ? _nodes.end()
                 : std::ranges::find_if(_nodes, [&](const Node& node) { return _comparer(position, node.Position); });
  _nodes.insert(place, {std::move(unit), position});
}

std::optional<SortedLinkedList::Node> SortedLinkedList::PopFirst() {
  if (_nodes.empty()) return std::nullopt;
  Node first = std::move(_nodes.front());
  _nodes.pop_front();
  return first;
}

std::vector<SortedLinkedList::Node> SortedLinkedList::Remove(const std::function<bool(ArmyUnit&)>& predicate) {
  std::vector<Node> removed;
  std::erase_if(_nodes, [&](const Node& node) {
    // Nodes whose unit is gone never reach the predicate and stay in the list, where Count still
    // includes them.
    const bool matches = node.Unit && predicate(*node.Unit);
    if (matches) removed.push_back(node);
    return matches;
  });
  return removed;
}

}  // namespace Zemlo::ArithmeticRun
