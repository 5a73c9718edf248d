#pragma once

#include <functional>
#include <list>
#include <optional>
#include <vector>

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

namespace Zemlo::ArithmeticRun {

class ArmyUnit;

// The units of an army in the order in which they fall, each with its place in the formation.
class SortedLinkedList {
 public:
  struct Node {
    Ref<ArmyUnit> Unit;
    Vector3 Position;
  };
  // Returns true if the new position goes before the existing one.
  using Comparer = std::function<bool(Vector3 added, Vector3 existing)>;

  explicit SortedLinkedList(Comparer comparer) : _comparer(std::move(comparer)) {}

  std::int32_t Count() const { return static_cast<std::int32_t>(_nodes.size()); }
  const Node* Head() const { return _nodes.empty() ? nullptr : &_nodes.front(); }

  void Add(Ref<ArmyUnit> unit, Vector3 position);
  std::optional<Node> PopFirst();
  // Removes all units that match and returns them in order.
  std::vector<Node> Remove(const std::function<bool(ArmyUnit&)>& predicate);
  template <class F>
  void ForEach(F action) const {
    for (const Node& node : _nodes) {
      if (node.Unit) action(*node.Unit, node.Position);
    }
  }
  void Clear() { _nodes.clear(); }

 private:
  Comparer _comparer;  // may be empty
  std::list<Node> _nodes;
};

}  // namespace Zemlo::ArithmeticRun
