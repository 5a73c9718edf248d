#pragma once

#include "engine/ui/layout/GridGroup.h"

namespace Halvik {

// A grid that is as large as if it had a child in each cell, and puts the few that there are where it is told.
class VirtualGridLayoutGroup : public GridGroup {
 public:
  enum class OverrideSize { None, UseScreenSize, UseRectTransformSize };

  void Setup(int cellCount);

  // Puts an object below this one into a cell.
  void PlaceInCell(SceneObject& object, int cell) const;

  struct CellRange {
    int First = 0;
    int Count = 0;
  };
  // How many cells a rectangle of the world touches, and the lowest of them. A common edge does not count.
  CellRange CellsWithin(const SceneObject& viewport) const;

  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override {}

 protected:
  int CellCount() const override { return _cellCount; }
  void OnEnable() override;
  void OnRectChanged() override;
  void OnChildrenChanged() override {}  // its size hangs on the number of cells alone

 private:
  friend struct VirtualGridLayoutGroupType;
  void ApplyOverrides();
  float OverriddenSize(OverrideSize source, int axis, float otherwise) const;

  OverrideSize _overrideCellWidth = OverrideSize::None;
  OverrideSize _overrideCellHeight = OverrideSize::None;
  int _cellCount = 0;
};

// Shows a part of a large grid without any scrolling: its children take the cells from an offset on.
class VirtualGridLayoutGroupRealizerHelper : public Component {
 public:
  void Setup();

 protected:
  void Start() override { Setup(); }

 private:
  friend struct VirtualGridLayoutGroupRealizerHelperType;

  int _childrenCount = 0;
  int _childrenOffset = 0;
  Ref<VirtualGridLayoutGroup> _grid;  // none: that of its own object
};

}  // namespace Halvik
