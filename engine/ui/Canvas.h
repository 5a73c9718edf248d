#pragma once

#include <string>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

class Graphic;

// How the reference size fits a window of another shape.
enum class CanvasFit {
  Whole,   // all of it shows, with more room on one axis
  Width,   // as wide as the window, whatever height is left
  Height,  // as high as the window
};

// What graphics below it are drawn on. The outermost canvas covers the screen: it has its reference size or more units,
// whatever the window measures. In a window far too wide for it, it stays in the middle. World points below it are
// pixels of the screen, counted from the lower left corner.
//
// Objects are drawn in the order of the tree, later ones on top. A canvas inside another one can leave that order.
class Canvas final : public Component {
 public:
  Vector2 ReferenceSize() const { return _referenceSize; }
  void SetReferenceSize(Vector2 size);
  void SetFit(CanvasFit fit);
  // The largest width for its height; 0 for any.
  void SetWidestShape(float widthByHeight);

  // Canvases are drawn by layer, then by order, then as the tree has them. Inner ones only when they override sorting.
  bool OverridesSorting() const { return _overridesSorting; }
  void SetOverridesSorting(bool overridesSorting);
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int order);
  const std::string& SortingLayer() const { return _sortingLayer; }
  void SetSortingLayer(std::string name);
  // From the lowest to the highest; a name that is not among them counts as "Default".
  static void SetSortingLayers(std::vector<std::string> names);

  // The outermost one around an object; none when it is on no canvas.
  static Canvas* RootOf(const SceneObject& object);
  bool IsRoot() const;
  float PixelsPerUnit() const;

  Vector2 ToCanvas(Vector2 screenPoint) const;  // from the pivot, in the middle
  Vector2 ToScreen(Vector2 canvasPoint) const;

  // What a finger at this point of the screen touches, the topmost first: graphics that take hits, in groups that let
  // hits through to them, where no mask cuts them off.
  static std::vector<Graphic*> Hit(Vector2 screenPoint);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override { OnDisable(); }  // one that is off hides things too
  void OnFieldsChanged() override;

 private:
  friend struct CanvasType;
  friend class Screen;

  void FitScreen();

  Vector2 _referenceSize{1080, 1920};
  CanvasFit _fit = CanvasFit::Whole;
  float _widestShape = 0.75f;  // that of a tablet
  bool _overridesSorting = false;
  int _sortingOrder = 0;
  std::string _sortingLayer = "Default";
};

}  // namespace Engine
