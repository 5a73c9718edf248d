#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {
class GridGroup;
}

namespace Halvik {

// Computes the largest cell size, at a fixed aspect ratio, that fits a number of cells into an area.
class AdaptiveGridCellSizeCalculator {
 public:
  enum class SpacingMode { AlongWidth, AlongHeight };  // whether cells are counted in a row or in a column

  // Each padding is the sum of both sides.
  AdaptiveGridCellSizeCalculator(float elementSizeRatio, float viewportWidth, float viewportHeight,
                                 bool allowOnlyFullLines, float horizontalSpacing, float horizontalPadding,
                                 float verticalSpacing, float verticalPadding)
      : _elementSizeRatio(elementSizeRatio),
        _viewport{viewportWidth, viewportHeight},
        _spacing{horizontalSpacing, verticalSpacing},
        _padding{horizontalPadding, verticalPadding},
        _allowOnlyFullLines(allowOnlyFullLines) {}

  struct Division {
    int Divider;
    Vector2 CellSize;
  };
  Division GetCellSizeForElementsCount(SpacingMode mode, int elementsCount) const;
  // Returns the fewest cells per line that fit, which gives the largest cells.
  int GetSizeDividerWithSmallestEmptySpace(SpacingMode mode, int elementsCount) const;
  Vector2 GetCellSize(SpacingMode mode, int sizeDivider) const;

 private:
  static constexpr float EPSILON = 0.1f;  // allowed overflow

  float EmptySpace(SpacingMode mode, int elementsCount, int divider) const;

  float _elementSizeRatio;  // width / height
  Vector2 _viewport;
  Vector2 _spacing;
  Vector2 _padding;
  bool _allowOnlyFullLines;
};

// Chooses the column or row count with which a grid's children fill it best.
class AdaptiveGridCellResizer : public Component, public ILayoutController {
 public:
  enum class SpacingMode { AlongWidth, AlongHeight, Best };

  void ResizeGrid();

  void SetLayoutHorizontal() override { ResizeGrid(); }
  void SetLayoutVertical() override { ResizeGrid(); }

 protected:
  void OnEnable() override { MarkDirty(); }
  void OnRectChanged() override { MarkDirty(); }
  void OnChildrenChanged() override { MarkDirty(); }

 private:
  friend struct AdaptiveGridCellResizerType;
  void MarkDirty();
  Vector2 Constrained(Vector2 cellSize) const;

  Ref<GridGroup> _grid;
  Ref<SceneObject> _gridElementTemplate;  // defines the cell's aspect ratio
  SpacingMode _spacingMode = SpacingMode::AlongWidth;
  bool _allowOnlyFullLines = false;
  Vector2 _minCellSize;  // 0 or less: no limit
  Vector2 _maxCellSize;
  bool _useCustomGridDimensions = false;
  Ref<SceneObject> _gridDimensionsRect;
};

}  // namespace Halvik
