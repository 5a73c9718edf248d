#pragma once

#include "framework/ui/grids/InfinityGridControllerBase.h"

namespace Halvik {

// The range of visible entries; -1 if empty. In a looping list Max may be less than Min.
struct ShowingRangeEventArg {
  int Min = -1;
  int Max = -1;
};

// Manages the slots of a loop grid in display order. A slot that scrolls out at one end is reused at the other.
class SmartTemplateSpawner {
 public:
  void SetTemplate(SceneObject* slotTemplate, SceneObject& parent);

  // Uses the first `minimalTargetAmount` slots, creating more if needed, and deactivates the rest.
  void EnsureCorrectElementsAreActive(int minimalTargetAmount, const SlotType& type);
  // Like the above, but does nothing if that many are already in use.
  void EnsureElementsCount(int minimalTargetAmount, const SlotType& type);
  // Assigns the entries from `offset` to the slots in use. A slot whose entry changes is set up, then activated.
  void SetupElements(int offset, int totalElementsCount);

  void MoveElementsToBack(int itemsCount);
  void MoveElementsToFront(int itemsCount);

  int ActiveElementsCounts() const { return _activeCount; }
  const std::vector<InfinityGridElement>& SpawnedElements() const { return _elements; }

  // Forces all slots to be set up again.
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
  int _turn = 0;  // incremented by each setup and clear
};

}  // namespace Halvik
