#pragma once

#include <array>
#include <cstdint>

#include "engine/math/Matrix.h"
#include "engine/math/Rect.h"
#include "engine/math/Vector2.h"

namespace Engine {

class SceneObject;

// The position and size of a scene object. Its edges are relative to anchors, which are fractions of the parent's
// rectangle, and its local origin is the pivot. Derived values are computed lazily, so they are always current.
class RectTransform {
 public:
  explicit RectTransform(SceneObject& object) : _object(object) {}
  RectTransform(const RectTransform&) = delete;
  RectTransform& operator=(const RectTransform&) = delete;

  Vector2 AnchorMin() const { return _anchorMin; }
  Vector2 AnchorMax() const { return _anchorMax; }
  void SetAnchors(Vector2 min, Vector2 max);
  Vector2 Pivot() const { return _pivot; }
  void SetPivot(Vector2 pivot);

  // The pivot's offset from its reference point between the anchors.
  Vector2 AnchoredPosition() const { return _anchoredPosition; }
  void SetAnchoredPosition(Vector2 position);
  // The size minus the distance between the anchors.
  Vector2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vector2 delta);
  // The offsets of the lower left and upper right corners from their anchors.
  Vector2 OffsetMin() const;
  Vector2 OffsetMax() const;
  void SetOffsets(Vector2 min, Vector2 max);

  Vector2 Size() const;
  float Width() const { return Size().X; }
  float Height() const { return Size().Y; }
  // Does not move the anchors.
  void SetSize(Vector2 size);
  void SetWidth(float width) { SetSize({width, Height()}); }
  void SetHeight(float height) { SetSize({Width(), height}); }
  // In local space, with the pivot at (0, 0).
  Rect LocalRect() const;

  // The pivot's offset from the parent's pivot.
  Vector2 LocalPosition() const;
  void SetLocalPosition(Vector2 position);
  Vector2 Scale() const { return _scale; }
  void SetScale(Vector2 scale);
  void SetScale(float scale) { SetScale(Vector2{scale, scale}); }
  float Rotation() const { return _rotation; }  // degrees, counter-clockwise
  void SetRotation(float degrees);
  // Distance towards the viewer, relative to the parent. Used only by cameras and sorting.
  float Depth() const { return _depth; }
  void SetDepth(float depth);

  Vector2 WorldPosition() const { return ToWorld().Origin; }
  void SetWorldPosition(Vector2 position);
  float WorldRotation() const;
  void SetWorldRotation(float degrees);
  float WorldDepth() const;

  // The local-to-world transform.
  const Matrix& ToWorld() const;
  Vector2 ToLocal(Vector2 worldPoint) const { return ToWorld().Inverse().Point(worldPoint); }
  // Lower left, upper left, upper right, lower right.
  std::array<Vector2, 4> WorldCorners() const;
  bool ContainsWorldPoint(Vector2 point) const { return LocalRect().Contains(ToLocal(point)); }

  // Sets position, rotation and scale to match a world transform as closely as possible.
  void SetWorldTransform(const Matrix& transform);

  // Changes whenever the object's transform or size changes, including through an ancestor.
  std::uint32_t Version() const;

 private:
  friend class SceneObject;
  friend class SceneTree;

  void CopyFrom(const RectTransform& other);
  const RectTransform* Parent() const;
  void Resolve() const;
  void MarkMoved();    // invalidates the cached values of this subtree
  void MarkChanged();  // also requests a redraw
  void MarkResized();  // also schedules OnRectChanged

  SceneObject& _object;
  Vector2 _anchorMin{0.5f, 0.5f};
  Vector2 _anchorMax{0.5f, 0.5f};
  Vector2 _pivot{0.5f, 0.5f};
  Vector2 _anchoredPosition;
  Vector2 _sizeDelta{100, 100};
  Vector2 _scale{1, 1};
  float _rotation = 0;
  float _depth = 0;

  // Cached values. If an object is resolved, so are its ancestors.
  mutable bool _isResolved = false;
  bool _isListedAsResized = false;
  mutable std::uint32_t _version = 0;
  mutable Vector2 _size;
  mutable Vector2 _localPosition;
  mutable Matrix _toWorld;
  Vector2 _notifiedSize;
};

}  // namespace Engine
