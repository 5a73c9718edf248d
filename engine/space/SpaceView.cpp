/*
 * Projects places in a 3D space onto a flat rectangle and fits the rectangles of the shown objects
 * to them. Each late update takes the camera's pose, collects the figures anew if the scene tree
 * has changed, places them and then checks their drawing order. Figures are placed in tree order
 * because a child's rectangle is computed from the point and scale just found for its parent.
 */
#include "engine/space/SpaceView.h"

#include <algorithm>
#include <limits>

#include "engine/base/Type.h"
#include "engine/scene/SceneTree.h"
#include "engine/space/SpaceTransform.h"
#include "engine/ui/DrawOrder.h"

namespace Engine {

TYPE(SpaceView, Component) {
  Field("camera", &SpaceView::_camera);
  Field("focalLength", &SpaceView::_focalLength);
  Field("pixelsPerUnit", &SpaceView::_pixelsPerUnit);
  Field("nearest", &SpaceView::_nearest);
}

namespace {

constexpr Vector2 OutOfSight{-1e5f, -1e5f};

}  // namespace

int SpaceView::ExecutionOrder() const {
  return std::numeric_limits<int>::max() - 1;
}

void SpaceView::OnEnable() {
  DrawOrder::Shared().MarkStale();
}
void SpaceView::OnDisable() {
  DrawOrder::Shared().MarkStale();
}

void SpaceView::AimCamera() {
  if (!_camera) return;
  _eye = _camera->WorldPosition();
  _turnToView = _camera->WorldRotation().Inverse();
}

std::optional<SpaceView::Projection> SpaceView::Project(Vector3 worldPoint) const {
  const Vector3 seen = _turnToView * (worldPoint - _eye);
  // Written as a negation so that NaN is rejected too.
  if (!(seen.Z >= _nearest)) return std::nullopt;
  // With a focal length of 1600, a point 8 units away has a zoom of 200; if it is 2 units to the
  // right, it lands at X = 400.
  const float zoom = _focalLength / seen.Z;
  return Projection{seen.Flat() * zoom, zoom, seen.Z};
}

std::optional<Vector2> SpaceView::ToScreen(Vector3 worldPoint) const {
  const std::optional<Projection> projection = Project(worldPoint);
  if (!projection) return std::nullopt;
  return Host().Rect().ToWorld().Point(projection->Point);
}

void SpaceView::LateUpdate() {
  AimCamera();
  if (_treeVersion != SceneTree::TreeVersion()) {
    _treeVersion = SceneTree::TreeVersion();
    _figures.clear();
    for (const auto& child : Host().Children()) CollectFigures(*child, -1);
  }
  for (Figure& figure : _figures) Show(figure);
  if (IsOrderChanged()) DrawOrder::Shared().MarkStale();
}

void SpaceView::CollectFigures(const SceneObject& object, int parent) {
  if (!object.IsActive()) return;
  for (const auto& component : object.Components()) {
    if (typeid(*component) != typeid(SpaceTransform)) continue;
    auto* place = static_cast<SpaceTransform*>(component.get());
    // An object that is not projected gets no figure, and those below it are attached to the
    // figure above it, if there is one.
    if (!place->IsProjected()) break;
    _figures.push_back({.Place = place, .Parent = parent, .Point = {}});
    parent = static_cast<int>(_figures.size()) - 1;
    break;
  }
  for (const auto& child : object.Children()) CollectFigures(*child, parent);
}

void SpaceView::Show(Figure& figure) {
  SceneObject& object = figure.Place->Host();
  RectTransform& rect = object.Rect();
  const std::optional<Projection> projection = Project(figure.Place->WorldPosition());
  if (!projection) {
    // Scale and distance keep their last values, so a hidden figure still counts in the drawing
    // order.
    figure.Point = OutOfSight;
    rect.SetLocalPosition(OutOfSight);
    return;
  }
  const Vector3 scale = figure.Place->WorldScale();
  // At 100 pixels per unit, a zoom of 200 draws the template at twice its size.
  const float zoom = projection->Zoom / _pixelsPerUnit;
  figure.Point = projection->Point;
  figure.Scale = Vector2{scale.X * zoom, scale.Y * zoom};
  figure.Distance = projection->Distance;

  Vector2 point = figure.Point;
  Vector2 size = figure.Scale;
  if (figure.Parent >= 0) {
    const Figure& above = _figures[static_cast<std::size_t>(figure.Parent)];
    if (above.Scale.X == 0 || above.Scale.Y == 0) return;
    // Rectangles are placed relative to their parent: X = 500 under a figure at 300 with a scale
    // of 2 becomes 100.
    point = point - above.Point;
    point = {point.X / above.Scale.X, point.Y / above.Scale.Y};
    size = {size.X / above.Scale.X, size.Y / above.Scale.Y};
  }
  rect.SetScale(size);
  rect.SetLocalPosition(point);
  // Takes off the depth that the objects between the view and this one already add, so that nested
  // figures are also sorted by their own distance.
  const float depthAbove = object.Parent()->Rect().WorldDepth() - Host().Rect().WorldDepth();
  rect.SetDepth(-figure.Distance - depthAbove);
}

bool SpaceView::IsOrderChanged() {
  bool isChanged = _order.size() != _figures.size();
  if (isChanged) {
    _order.resize(_figures.size());
    for (std::size_t i = 0; i < _order.size(); ++i) _order[i] = static_cast<int>(i);
  }
  const auto isFarther = [this](int a, int b) {
    const float first = _figures[static_cast<std::size_t>(a)].Distance;
    const float second = _figures[static_cast<std::size_t>(b)].Distance;
    // Comparing indices on a tie keeps tree order, even though the sort itself is not stable.
    return first != second ? first > second : a < b;
  };
  if (std::ranges::is_sorted(_order, isFarther)) return isChanged;
  std::ranges::sort(_order, isFarther);
  return true;
}

}  // namespace Engine
