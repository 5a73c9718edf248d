#pragma once

#include "framework/ui/grids/SmartTemplateSpawner.h"

namespace Halvik {

class ScrollRectEx;
class ScrollRectSnap;
class VirtualGridLayoutGroup;

// Which entries are in sight; -1 when none is. In a looping list the last may be lower than the first.
struct ShowingRangeEventArg {
  int Min = -1;
  int Max = -1;
};

// The virtual grid of scroll views: stands on the scrolled object beside a VirtualGridLayoutGroup. It can repeat its
// entries, so that a list seems to have no end.
class LoopGridController : public InfinityGridControllerBase {
 public:
  const std::vector<InfinityGridElement>& GetVisibleElements() const override { return _spawner.SpawnedElements(); }
  void Snap(int elementIndex, bool instant) override;
  void Clear() override;  // until it is set up again

  int GetCurrentElementIndex() const;
  // None while it is out of sight.
  SceneObject* GetElementAtIndex(int index) const;
  // Sets all slots up again in the next frame.
  void ClearSpawnerIndexCache();
  Halvik::ScrollRectSnap* ScrollRectSnap() const { return _scrollRectSnap.Get(); }

  Event<> LoopGridRebuiltEvent;
  Event<> ItemsActiveChangedEvent;             // there are more or fewer slots in sight
  Event<> ItemsAnchoredPositionsChangedEvent;  // another cell is the first in sight
  Event<ShowingRangeEventArg> ShowingRange;

 protected:
  void InternalSetup(const SlotType& type) override;
  void OnDisable() override;
  void LateUpdate() override;
  // After all that scrolls.
  int ExecutionOrder() const override { return 500; }

 private:
  friend struct LoopGridControllerType;

  const SceneObject* Viewport() const;
  int Copies() const;
  bool HasMoved();
  void UpdateVisibleElements();
  void SetupSlots(int offset);
  int PointsToSnap() const;

  Ref<VirtualGridLayoutGroup> _virtualGrid;  // none: that of its own object
  Ref<ScrollRectEx> _scroll;
  Ref<SceneObject> _prefabTemplate;
  bool _looping = false;
  int _fakeLoopingCount = 0;
  Ref<SceneObject> _customViewport;
  bool _clearPoolOnDisable = false;
  Ref<Halvik::ScrollRectSnap> _scrollRectSnap;

  std::optional<SlotType> _slotType;  // none before it was set up
  SmartTemplateSpawner _spawner;
  std::pair<std::uint32_t, std::uint32_t> _seenPlaces;  // versions of the viewport's and the grid's
  int _previousOffset = 0;
  int _previousCount = 0;
};

}  // namespace Halvik
