#pragma once

#include <optional>

#include "framework/ui/grids/SmartTemplateSpawner.h"

namespace Halvik {

class ScrollRectEx;
class ScrollRectSnap;
class VirtualGridLayoutGroup;

// The virtual grid of scroll views: stands on the scrolled object beside a VirtualGridLayoutGroup. It can repeat its
// entries, so that a list seems to have no end.
class LoopGridController : public InfinityGridControllerBase {
 public:
  LoopGridController();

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
  bool HasMoved();
  void SpawnElements(int count);
  void UpdateVisibleElements();
  int CellsInSnapPoint() const;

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
  int _prevOffset = 0;
  int _prevVisibleElements = 0;
};

}  // namespace Halvik
