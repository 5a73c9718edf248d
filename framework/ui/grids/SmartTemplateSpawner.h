#pragma once

#include "framework/ui/grids/InfinityGridControllerBase.h"

namespace Halvik {

// Which entries are in sight; -1 when none is. In a looping list the last may be lower than the first.
struct ShowingRangeEventArg {
  int Min = -1;
  int Max = -1;
};

// The slots of one loop grid. They stay in the order of what they show: who leaves the view at one end comes back at
// the other.
class SmartTemplateSpawner {
 public:
  void SetTemplate(SceneObject* slotTemplate, SceneObject& parent);

  // The first so many are in use, all others off. New ones are made only when there are too few.
  void EnsureCorrectElementsAreActive(int minimalTargetAmount, const SlotType& type);
  // The same, unless so many are in use already.
  void EnsureElementsCount(int minimalTargetAmount, const SlotType& type);
  // Those in use show the entries from the offset on. One that gets another entry is set up, then switched on.
  void SetupElements(int offset, int totalElementsCount);

  void MoveElementsToBack(int itemsCount);
  void MoveElementsToFront(int itemsCount);

  int ActiveElementsCounts() const { return _activeCount; }
  const std::vector<InfinityGridElement>& SpawnedElements() const { return _elements; }

  // All will be set up again.
  void ClearIndexCache();
  void Clear();

  Event<InfinityGridElement> SetupObjectEvent;
  Event<ShowingRangeEventArg> ShowingRange;

 private:
  void MoveWithin(int from, int to);

  Ref<SceneObject> _template;
  Ref<SceneObject> _parent;
  std::vector<InfinityGridElement> _elements;
  int _activeCount = 0;
  int _turn = 0;  // of setting up and clearing
};

}  // namespace Halvik
