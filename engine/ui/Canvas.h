#pragma once

#include <string>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

class Graphic;

// How the reference size is fitted to a window with a different aspect ratio.
enum class CanvasFit {
  Whole,   // the whole reference area is visible, with extra room on one axis
  Width,   // matches the window's width
  Height,  // matches the window's height
};

// The surface for the graphics in its subtree. A root canvas scales to cover the screen according to its reference
// size, and is centred in a window that is too wide. World coordinates under it are screen pixels from the lower left
// corner.
//
// Objects are drawn in tree order, later ones on top. A nested canvas can override that order.
class Canvas final : public Component {
 public:
  Vector2 ReferenceSize() const { return _referenceSize; }
  void SetReferenceSize(Vector2 size);
  void SetFit(CanvasFit fit);

  // Canvases are sorted by layer, then order, then tree position. A nested canvas is sorted only if it overrides
  // sorting.
  bool OverridesSorting() const { return _overridesSorting; }
  void SetOverridesSorting(bool overridesSorting);
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int order);
  const std::string& SortingLayer() const { return _sortingLayer; }
  void SetSortingLayer(std::string name);
  // Lowest layer first. Unknown names are treated as "Default".
  static void SetSortingLayers(std::vector<std::string> names);

  // Returns the outermost canvas that contains the object, or null.
  static Canvas* RootOf(const SceneObject& object);
  bool IsRoot() const;
  float PixelsPerUnit() const;

  Vector2 ToCanvas(Vector2 screenPoint) const;  // relative to the canvas centre
  Vector2 ToScreen(Vector2 canvasPoint) const;

  // Returns the graphics at a screen point, topmost first. Only raycast targets count, subject to canvas groups and
  // masks.
  static std::vector<Graphic*> GraphicsAt(Vector2 screenPoint);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override { OnDisable(); }  // a disabled canvas also affects the draw order
  void OnFieldsChanged() override;

 private:
  friend struct CanvasType;
  friend class Screen;

  void FitScreen();

  Vector2 _referenceSize{1080, 1920};
  CanvasFit _fit = CanvasFit::Whole;
  float _widestShape = 0.75f;  // a tablet's aspect ratio
  bool _overridesSorting = false;
  int _sortingOrder = 0;
  std::string _sortingLayer = "Default";
};

}  // namespace Engine
