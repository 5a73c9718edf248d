#pragma once

#include <optional>

#include "framework/ui/grids/SmartTemplateSpawner.h"

namespace Halvik {

class ScrollRectEx;
class ScrollRectSnap;
class VirtualGridLayoutGroup;

// A virtual grid for scroll views, placed on the content object with a VirtualGridLayoutGroup. It can repeat its
// entries to appear endless.
class LoopGridController : public InfinityGridControllerBase {
 public:
  LoopGridController();

  const std::vector<InfinityGridElement>& GetVisibleElements() const override { return _spawner.SpawnedElements(); }
  void Snap(int elementIndex, bool instant) override;
  void Clear() override;  // stays empty until the next Setup

  int GetCurrentElementIndex() const;
  // Returns null if the entry is not visible.
  SceneObject* GetElementAtIndex(int index) const;
  // Sets all slots up again in the next frame.
  void ClearSpawnerIndexCache();
  Halvik::ScrollRectSnap* ScrollRectSnap() const { return _scrollRectSnap.Get(); }

  Event<> LoopGridRebuiltEvent;
  Event<> ItemsActiveChangedEvent;             // the number of visible slots changed
  Event<> ItemsAnchoredPositionsChangedEvent;  // the first visible cell changed
  Event<ShowingRangeEventArg> ShowingRange;

 protected:
  void InternalSetup(const SlotType& type) override;
  void OnDisable() override;
  void LateUpdate() override;
  // Runs after the components that scroll.
  int ExecutionOrder() const override { return 500; }

 private:
  friend struct LoopGridControllerType;

  const SceneObject* Viewport() const;
  bool HasMoved();
  void SpawnElements(int count);
  void UpdateVisibleElements();
  int CellsInSnapPoint() const;

  Ref<VirtualGridLayoutGroup> _virtualGrid;  // defaults to the one on this object
  Ref<ScrollRectEx> _scroll;
  Ref<SceneObject> _prefabTemplate;
  bool _looping = false;
  int _fakeLoopingCount = 0;
  Ref<SceneObject> _customViewport;
  bool _clearPoolOnDisable = false;
  Ref<Halvik::ScrollRectSnap> _scrollRectSnap;

  std::optional<SlotType> _slotType;  // unset before Setup
  SmartTemplateSpawner _spawner;
  std::pair<std::uint32_t, std::uint32_t> _seenPlaces;  // last seen rect versions of the viewport and the grid
  int _prevOffset = 0;
  int _prevVisibleElements = 0;
};

}  // namespace Halvik
