/*
 * Fits root canvases to the screen and tells the shared draw order when sorting may have changed.
 * Setters for the reference size and fit go through FitScreen, which rewrites the host's rect,
 * while the sorting setters mark DrawOrder stale. Enabling a canvas or changing its fields does
 * both. Point queries go to DrawOrder with the current screen size, and GraphicRaycaster narrows
 * their result to its own subtree.
 */
#include "engine/ui/Canvas.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {

ENUM(CanvasFit, Whole, Width, Height);

TYPE(Canvas, Component) {
  Field("referenceSize", &Canvas::_referenceSize);
  Field("fit", &Canvas::_fit);
  Field("widestShape", &Canvas::_widestShape);
  Field("overrideSorting", &Canvas::_overridesSorting);
  Field("sortingOrder", &Canvas::_sortingOrder);
  Field("sortingLayer", &Canvas::_sortingLayer);
}
TYPE(GraphicRaycaster, Component) {}

void Canvas::SetReferenceSize(Vector2 size) {
  _referenceSize = size;
  FitScreen();
}
void Canvas::SetFit(CanvasFit fit) {
  _fit = fit;
  FitScreen();
}
void Canvas::SetOverridesSorting(bool overridesSorting) {
  _overridesSorting = overridesSorting;
  DrawOrder::Shared().MarkStale();
}
void Canvas::SetSortingOrder(int order) {
  _sortingOrder = order;
  DrawOrder::Shared().MarkStale();
}
void Canvas::SetSortingLayer(std::string name) {
  _sortingLayer = std::move(name);
  DrawOrder::Shared().MarkStale();
}
void Canvas::SetSortingLayers(std::vector<std::string> names) {
  DrawOrder::Shared().SetLayers(std::move(names));
}

// Searches from the top, where the canvas is.
Canvas* Canvas::RootOf(const SceneObject& object) {
  // The recursion climbs to the top before looking at any component, so an outer canvas wins over
  // a nested one. The object's own canvas counts only if no ancestor has one.
  Canvas* outer = object.Parent() == nullptr ? nullptr : RootOf(*object.Parent());
  return outer != nullptr ? outer : object.GetComponent<Canvas>();
}
bool Canvas::IsRoot() const {
  return RootOf(Host()) == this;
}
float Canvas::PixelsPerUnit() const {
  return Host().Rect().ToWorld().Zoom();
}

Vector2 Canvas::ToCanvas(Vector2 screenPoint) const {
  return Host().Rect().ToLocal(screenPoint);
}
Vector2 Canvas::ToScreen(Vector2 canvasPoint) const {
  return Host().Rect().ToWorld().Point(canvasPoint);
}

std::vector<Graphic*> Canvas::GraphicsAt(Vector2 screenPoint) {
  return DrawOrder::Shared().GraphicsAt(screenPoint, Screen::Size());
}

void Canvas::FitScreen() {
  // Nested canvases keep the rect they were given. The size checks prevent a division by zero
  // below.
  if (!IsRoot() || !(_referenceSize.X > 0) || !(_referenceSize.Y > 0)) return;
  const Vector2 screen = Screen::Size();
  const float byWidth = screen.X / _referenceSize.X;
  const float byHeight = screen.Y / _referenceSize.Y;
  // A 1080x1920 reference on a 1080x2400 screen gives 1 by width and 1.25 by height. Whole takes
  // 1, leaving extra room vertically. The order must match the enum's.
  const float scales[] = {std::min(byWidth, byHeight), byWidth, byHeight};  // indexed by CanvasFit
  const float scale = scales[static_cast<int>(_fit)];
  RectTransform& rect = Host().Rect();
  rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect.SetPivot({0.5f, 0.5f});
  rect.SetWorldTransform(Matrix::Compose(screen / 2, 0, {scale, scale}));
  // On a 1920x1080 screen, a widest shape of 0.75 limits the canvas to 810 pixels. At a scale of
  // 0.5625 that is 1440x1920 units, centred by the pivot. Zero or less removes the limit.
  const float widest = _widestShape > 0 ? screen.Y * _widestShape : screen.X;
  rect.SetSize(Vector2{std::min(screen.X, widest), screen.Y} / scale);
}

void Canvas::OnEnable() {
  FitScreen();
  DrawOrder::Shared().MarkStale();
}
void Canvas::OnDisable() {
  DrawOrder::Shared().MarkStale();
}
void Canvas::OnFieldsChanged() {
  OnEnable();
}

std::vector<Graphic*> GraphicRaycaster::Raycast(Vector2 screenPoint) const {
  std::vector<Graphic*> hits = Canvas::GraphicsAt(screenPoint);
  // Erasing keeps the remaining hits in order, topmost first.
  std::erase_if(hits, [this](const Graphic* hit) { return !hit->Host().IsWithin(Host()); });
  return hits;
}

}  // namespace Engine
