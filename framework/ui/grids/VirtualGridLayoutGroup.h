#pragma once

#include <span>

#include "engine/ui/layout/GridGroup.h"
#include "framework/ui/lists/placement/CanvasRoot.h"

namespace Halvik {

// A grid that is as large as if it had a child in each cell, and puts the few that there are where it is told.
// Places are worked out when they are asked for, so that a grid costs the same with any number of cells.
class VirtualGridLayoutGroup : public GridGroup {
 public:
  enum class OverrideSize { None, UseScreenSize, UseRectTransformSize };

  void Setup(int childrenCount);

  // Puts an object below this one into a cell.
  void PlaceInCell(SceneObject& object, int cell) const;
  // One for each cell, from the first one on; an empty entry leaves its cell out.
  void ApplyToRectTransforms(std::span<SceneObject* const> elements) const;

  struct CellRange {
    int First = 0;
    int Count = 0;
  };
  // How many cells a rectangle of the world touches, and the lowest of them. A common edge does not count.
  CellRange CellsWithin(const SceneObject& viewport) const;

  // Takes the size of its cells from the screen or from its own object, where it is told to.
  void SetLayout();
  Canvas* RootCanvas() { return _rootCanvas.Of(Host()); }
  const RectTransform* CanvasRootRect() { return _rootCanvas.RectOf(Host()); }

  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override {}

 protected:
  int CellCount() const override { return _childrenCount; }
  void OnEnable() override;
  void OnRectChanged() override;
  void OnChildrenChanged() override {}  // its size hangs on the number of cells alone

 private:
  friend struct VirtualGridLayoutGroupType;
  float OverriddenSize(OverrideSize source, int axis, float otherwise);

  OverrideSize _overrideCellWidth = OverrideSize::None;
  OverrideSize _overrideCellHeight = OverrideSize::None;
  int _childrenCount = 0;  // of cells
  CanvasRoot _rootCanvas;
};

// Shows a part of a large grid without any scrolling: its children take the cells from an offset on.
struct VirtualGridLayoutGroupRealizer {
  static void SetupGrid(VirtualGridLayoutGroup& grid, int childrenCount, int childrenOffset);
};

// The same for a template.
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
