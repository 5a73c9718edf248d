#pragma once

#include <array>
#include <cstdint>

#include "engine/math/Matrix.h"
#include "engine/math/Rect.h"
#include "engine/math/Vector2.h"

namespace Engine {

class SceneObject;

// Where a scene object lies. Its edges hang on anchors, which are shares of the parent's rectangle; its own space has
// its origin in the pivot. Everything is resolved when it is asked for, so a change is true at once and costs nothing
// while nobody asks.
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

  // From the anchors' place for the pivot to the pivot.
  Vector2 AnchoredPosition() const { return _anchoredPosition; }
  void SetAnchoredPosition(Vector2 position);
  // How much larger this is than the rectangle between its anchors.
  Vector2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vector2 delta);
  // From the anchors to the lower left and to the upper right corner.
  Vector2 OffsetMin() const;
  Vector2 OffsetMax() const;
  void SetOffsets(Vector2 min, Vector2 max);

  Vector2 Size() const;
  float Width() const { return Size().X; }
  float Height() const { return Size().Y; }
  // Anchors stay where they are.
  void SetSize(Vector2 size);
  void SetWidth(float width) { SetSize({width, Height()}); }
  void SetHeight(float height) { SetSize({Width(), height}); }
  // In its own space: the pivot is (0, 0).
  Rect LocalRect() const;

  // From the parent's pivot to this one.
  Vector2 LocalPosition() const;
  void SetLocalPosition(Vector2 position);
  Vector2 Scale() const { return _scale; }
  void SetScale(Vector2 scale);
  void SetScale(float scale) { SetScale(Vector2{scale, scale}); }
  float Rotation() const { return _rotation; }  // degrees, counter-clockwise
  void SetRotation(float degrees);
  // Towards the viewer, relative to the parent. Cameras and sorting ask for it, the rectangle does not.
  float Depth() const { return _depth; }
  void SetDepth(float depth);

  Vector2 WorldPosition() const { return ToWorld().Origin; }
  void SetWorldPosition(Vector2 position);
  float WorldRotation() const;
  void SetWorldRotation(float degrees);
  float WorldDepth() const;

  // Places points of its own space in the world.
  const Matrix& ToWorld() const;
  Vector2 ToLocal(Vector2 worldPoint) const { return ToWorld().Inverse().Point(worldPoint); }
  // Lower left, upper left, upper right, lower right.
  std::array<Vector2, 4> WorldCorners() const;
  bool ContainsWorldPoint(Vector2 point) const { return LocalRect().Contains(ToLocal(point)); }

  // Places it in the world as told, as far as position, rotation and scale can.
  void SetWorldPlace(const Matrix& place);

  // Another number after each change of this object's place or size, also one that an ancestor caused.
  std::uint32_t Version() const;

 private:
  friend class SceneObject;
  friend class SceneTree;

  void CopyFrom(const RectTransform& other);
  const RectTransform* Parent() const;
  void Resolve() const;
  void MarkMoved();    // this and all below have to be resolved again
  void MarkChanged();  // moved, and what is drawn is out of date
  void MarkResized();  // changed, and the size has to be told

  SceneObject& _object;
  Vector2 _anchorMin{0.5f, 0.5f};
  Vector2 _anchorMax{0.5f, 0.5f};
  Vector2 _pivot{0.5f, 0.5f};
  Vector2 _anchoredPosition;
  Vector2 _sizeDelta{100, 100};
  Vector2 _scale{1, 1};
  float _rotation = 0;
  float _depth = 0;

  // Resolved from the above. A resolved object's ancestors are resolved too.
  mutable bool _isResolved = false;
  bool _isListedAsResized = false;
  mutable std::uint32_t _version = 0;
  mutable Vector2 _size;
  mutable Vector2 _localPosition;
  mutable Matrix _toWorld;
  Vector2 _notifiedSize;
};

}  // namespace Engine
