#pragma once

#include <span>

#include "engine/ui/layout/GridGroup.h"
#include "framework/ui/layout/CanvasRoot.h"

namespace Halvik {

// A grid sized for a virtual number of cells, with children placed into cells explicitly. Positions are computed on
// demand, so the cost does not depend on the cell count.
class VirtualGridLayoutGroup : public GridGroup {
 public:
  enum class OverrideSize { None, UseScreenSize, UseRectTransformSize };

  void Setup(int childrenCount);

  // Positions a child in the given cell.
  void PlaceInCell(SceneObject& object, int cell) const;
  // Places element i in cell i. Null entries are skipped.
  void ApplyToRectTransforms(std::span<SceneObject* const> elements) const;

  struct CellRange {
    int First = 0;
    int Count = 0;
  };
  // Returns the first cell and the number of cells that overlap the viewport. Touching edges do not count.
  CellRange CellsWithin(const SceneObject& viewport) const;

  // Overrides the cell size with the screen size or this object's size, if configured.
  void SetLayout();
  Canvas* RootCanvas() { return _rootCanvas.Of(Host()); }
  const RectTransform* CanvasRootRect() { return _rootCanvas.RectOf(Host()); }

  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override {}

 protected:
  int CellCount() const override { return _childrenCount; }
  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;
  void OnChildrenChanged() override {}  // the size depends only on the cell count

 private:
  friend struct VirtualGridLayoutGroupType;
  float OverriddenSize(OverrideSize source, int axis, float otherwise);

  OverrideSize _overrideCellWidth = OverrideSize::None;
  OverrideSize _overrideCellHeight = OverrideSize::None;
  int _childrenCount = 0;  // virtual cell count
  CanvasRoot _rootCanvas;
};

// Shows part of a large grid without scrolling, by placing its children in the cells from an offset.
struct VirtualGridLayoutGroupRealizer {
  static void SetupGrid(VirtualGridLayoutGroup& grid, int childrenCount, int childrenOffset);
};

// Calls SetupGrid with values from a template.
class VirtualGridLayoutGroupRealizerHelper : public Component {
 public:
  void Setup();

 protected:
  void Start() override { Setup(); }

 private:
  friend struct VirtualGridLayoutGroupRealizerHelperType;

  int _childrenCount = 0;
  int _childrenOffset = 0;
  Ref<VirtualGridLayoutGroup> _grid;  // defaults to the one on this object
};

}  // namespace Halvik
