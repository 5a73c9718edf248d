/*
 * Turns changes of world position into events and lets two widgets react to them.
 * PositionChangedNotifier compares its target's position in LateUpdate and raises
 * PositionChangedEvent on a difference. AxisPositioner then moves its object, while
 * PolygonImageMeshModifier marks its image as changed and reads the markers again when it draws.
 * Both subscribe on enable and unsubscribe on disable. SiblingIndexParityProperty stands apart and
 * sets a switch from its object's place among the siblings.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/events/lottery/decor/PositionChangedNotifier.h"

// Widgets that follow other objects.

namespace Zemlo {

TYPE(PositionChangedNotifier, Component) {
  Field("_transform", &PositionChangedNotifier::_transform).Optional();
}

void PositionChangedNotifier::LateUpdate() {
  const Vector2 position = Position();
  // The optional is empty at first and so differs from any position. The first LateUpdate
  // therefore raises the event even if nothing has moved, which gives listeners their starting
  // position.
  if (_lastPosition == position) return;
  _lastPosition = position;
  PositionChangedEvent.Raise();
}

// Keeps its object on the line through two others, at its own height.
class AxisPositioner : public Component {
 public:
  // Returns the x at which the line through two points has the given height.
  static float FindIntersection(Vector2 point1, Vector2 point2, float horizontalLineY) {
    // For a float, min() is the smallest positive normal value, not the most negative one, so the
    // tests below catch only differences of practically zero.
    constexpr float Smallest = std::numeric_limits<float>::min();
    const float run = point2.X - point1.X;
    const float rise = point2.Y - point1.Y;
    // An upright line has the same x at each height. Two equal points also end here, before any
    // division.
    if (std::abs(run) <= Smallest) return point2.X;
    // A level line has no single crossing with the given height and its rise cannot be a divisor,
    // so the result is fixed at 0.
    if (std::abs(rise) <= Smallest) return 0;
    // For points (0, 0) and (10, 20) and height 5 this is 0 + 5 * 10 / 20 = 2.5.
    return point1.X + (horizontalLineY - point1.Y) * run / rise;
  }

 protected:
  void OnEnable() override {
    _root->PositionChangedEvent.Subscribe(this, &AxisPositioner::CalculatePosition);
    _pivot->PositionChangedEvent.Subscribe(this, &AxisPositioner::CalculatePosition);
  }
  void OnDisable() override {
    // Either notifier may be gone by now, so both are checked here, while OnEnable needs both to
    // be set.
    if (_root) _root->PositionChangedEvent.Unsubscribe(this, &AxisPositioner::CalculatePosition);
    if (_pivot) _pivot->PositionChangedEvent.Unsubscribe(this, &AxisPositioner::CalculatePosition);
  }

 private:
  friend struct AxisPositionerType;

  void CalculatePosition() {
    if (!_root || !_pivot) return;
    const float y = Host().Rect().WorldPosition().Y;
    Host().Rect().SetWorldPosition({FindIntersection(_root->Position(), _pivot->Position(), y), y});
  }

  Ref<PositionChangedNotifier> _root;
  Ref<PositionChangedNotifier> _pivot;
};

TYPE(AxisPositioner, Component) {
  Field("_root", &AxisPositioner::_root);
  Field("_pivot", &AxisPositioner::_pivot);
}

// An image that is stretched between four markers: lower left, upper left, upper right, lower right.
class PolygonImageMeshModifier : public Image {
 protected:
  void OnEnable() override {
    Image::OnEnable();
    for (const auto& vertex : _vertices) {
      if (vertex) vertex->PositionChangedEvent.Subscribe(this, &PolygonImageMeshModifier::MarkChanged);
    }
  }
  void OnDisable() override {
    for (const auto& vertex : _vertices) {
      if (vertex) vertex->PositionChangedEvent.Unsubscribe(this, &PolygonImageMeshModifier::MarkChanged);
    }
    Image::OnDisable();
  }

  void Draw(DrawList& list, const Paint& paint) override {
    if (!HasCorners()) {
      Image::Draw(list, paint);
      return;
    }
    // Sprite shares in the order of the markers, so that corner 0 gets the lower left of the
    // sprite and corner 2 the upper right.
    static constexpr Vector2 Shares[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    // Both triangles share the diagonal from corner 0 to corner 2.
    static constexpr std::uint32_t Triangles[] = {0, 1, 2, 0, 2, 3};
    std::array<Vertex, 4> vertices;
    for (std::size_t corner = 0; corner < vertices.size(); ++corner) {
      vertices[corner] = {Corner(corner), {255, 255, 255, 255}, CurrentSprite()->Map(Shares[corner])};
    }
    list.DrawTriangles(CurrentSprite()->Page(), vertices, Triangles, paint);
  }

  // The box around all four corners in local space, as markers may lie outside the object's own
  // rectangle. Corners (0, 0), (-2, 10), (12, 8) and (10, 0) give x -2, y 0, width 14 and height
  // 10.
  Rect DrawnArea() const override {
    if (!HasCorners()) return Image::DrawnArea();
    Vector2 low = Corner(0);
    Vector2 high = low;
    for (std::size_t corner = 1; corner < _vertices.size(); ++corner) {
      const Vector2 point = Corner(corner);
      low = {std::min(low.X, point.X), std::min(low.Y, point.Y)};
      high = {std::max(high.X, point.X), std::max(high.Y, point.Y)};
    }
    return {low.X, low.Y, high.X - low.X, high.Y - low.Y};
  }

 private:
  friend struct PolygonImageMeshModifierType;

  // A missing marker leaves the plain image.
  bool HasCorners() const {
    return CurrentSprite() && _vertices.size() == 4 && std::ranges::count(_vertices, nullptr) == 0;
  }
  // Call this only after HasCorners has returned true, because the marker is used without a check.
  Vector2 Corner(std::size_t index) const { return Host().Rect().ToLocal(_vertices[index]->Position()); }

  std::vector<Ref<PositionChangedNotifier>> _vertices;
};

TYPE(PolygonImageMeshModifier, Image) {
  Field("_vertices", &PolygonImageMeshModifier::_vertices);
}

// Tells apart the slots with even and odd places in their list.
class SiblingIndexParityProperty : public Component {
  friend struct SiblingIndexParityPropertyType;

  // The index is read on enable only, so a later change of order shows after the next enable.
  // Index 4 gives true, 5 gives false.
  void OnEnable() override { _isEven = Host().SiblingIndex() % 2 == 0; }

  BoolMultiSwitchProperty _isEven;
};

TYPE(SiblingIndexParityProperty, Component) {
  Field("_isEven", &SiblingIndexParityProperty::_isEven);
}

}  // namespace Zemlo
