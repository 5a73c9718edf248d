#pragma once

#include <optional>

#include "framework/ui/grids/InfinityGridControllerBase.h"

namespace Halvik {

// The slots of one loop grid. They stay in the order of what they show: who leaves the view at one end comes back at
// the other.
class SmartTemplateSpawner {
 public:
  // The first so many are on, all others off. New ones are made only when there are too few.
  void EnsureElementsCount(int count, const SlotType& type, SceneObject* slotTemplate, SceneObject* parent);

  void MoveElementsToBack(int count);
  void MoveElementsToFront(int count);

  int ActiveElementsCount() const { return _activeCount; }
  std::vector<InfinityGridElement>& SpawnedElements() { return _elements; }
  const std::vector<InfinityGridElement>& SpawnedElements() const { return _elements; }

  // All will be set up again.
  void ClearIndexCache();
  void Clear();

 private:
  void MoveWithin(int from, int to);

  std::vector<InfinityGridElement> _elements;
  int _activeCount = 0;
};

}  // namespace Halvik
