/*
 * Turns anchors, pivot, offsets, scale and rotation into a size, a local position and a world
 * matrix. Setters store an input and invalidate the cached results of the subtree, and the next
 * getter that needs them calls Resolve, which works from the parent downwards. Setters for sizes,
 * local positions and world values read the current result and convert the request into those
 * stored inputs.
 */
#include "engine/scene/RectTransform.h"

#include <cmath>

#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"

namespace Engine {
namespace {

float Degrees(Vector2 direction) {
  // The result lies between -180 and 180; (0, 1) gives 90.
  return std::atan2(direction.Y, direction.X) * 57.29578f;
}

}  // namespace

const RectTransform* RectTransform::Parent() const {
  const SceneObject* parent = _object.Parent();
  return parent == nullptr ? nullptr : &parent->Rect();
}

void RectTransform::CopyFrom(const RectTransform& other) {
  _anchorMin = other._anchorMin;
  _anchorMax = other._anchorMax;
  _pivot = other._pivot;
  _anchoredPosition = other._anchoredPosition;
  _sizeDelta = other._sizeDelta;
  _scale = other._scale;
  _rotation = other._rotation;
  _depth = other._depth;
  // Only inputs were copied. The cached values and the version belong to this object and are
  // computed again under its own parent.
  MarkResized();
}

void RectTransform::Resolve() const {
  if (_isResolved) return;
  Vector2 low;
  Vector2 high;
  const RectTransform* parent = Parent();
  if (parent != nullptr) {
    // The parent goes first, since its rectangle and its _toWorld are read below.
    parent->Resolve();
    const Engine::Rect around = parent->LocalRect();
    low = around.At(_anchorMin);
    high = around.At(_anchorMax);
  }
  // With a parent 200 wide and its pivot in the middle, anchors 0 and 1 give low -100 and high
  // 100. A _sizeDelta of -20 then makes the width 180, and a pivot of 0.5 puts the local position
  // at -100 + 200 * 0.5 = 0.
  _size = high - low + _sizeDelta;
  _localPosition = low + (high - low) * _pivot + _anchoredPosition;
  const Matrix transform = Matrix::Compose(_localPosition, _rotation, _scale);
  _toWorld = parent == nullptr ? transform : parent->_toWorld * transform;
  _isResolved = true;
  // Counts recomputations, not setter calls: several changes between two reads raise it once.
  ++_version;
}

void RectTransform::MarkMoved() {
  // Resolving a child resolves its parent first, so below an unresolved object nothing is
  // resolved. Repeated changes without a read in between therefore walk the subtree only once.
  if (!_isResolved) return;  // descendants are already invalid
  _isResolved = false;
  for (const auto& child : _object.Children()) child->Rect().MarkMoved();
}

void RectTransform::MarkChanged() {
  MarkMoved();
  SceneTree::MarkChanged();
}

void RectTransform::MarkResized() {
  MarkChanged();
  SceneTree::MarkResized(_object);
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
  if (min == _anchorMin && max == _anchorMax) return;
  _anchorMin = min;
  _anchorMax = max;
  MarkResized();
}

void RectTransform::SetPivot(Vector2 pivot) {
  if (pivot == _pivot) return;
  _pivot = pivot;
  // The size stays the same, but LocalRect shifts around the pivot and moves the children's
  // anchors with it.
  MarkResized();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
  if (position == _anchoredPosition) return;
  _anchoredPosition = position;
  // The position does not enter the size, so no resize is scheduled.
  MarkChanged();
}

void RectTransform::SetSizeDelta(Vector2 delta) {
  if (delta == _sizeDelta) return;
  _sizeDelta = delta;
  MarkResized();
}

Vector2 RectTransform::OffsetMin() const {
  // With position 10, size delta 100 and pivot 0.5 the offsets are -40 and 60. SetOffsets reverses
  // this: 60 - -40 = 100 and -40 + 100 * 0.5 = 10.
  return _anchoredPosition - _sizeDelta * _pivot;
}
Vector2 RectTransform::OffsetMax() const {
  return _anchoredPosition + _sizeDelta * (Vector2{1, 1} - _pivot);
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
  SetSizeDelta(max - min);
  SetAnchoredPosition(min + (max - min) * _pivot);
}

Vector2 RectTransform::Size() const {
  Resolve();
  return _size;
}

void RectTransform::SetSize(Vector2 size) {
  // Adds only the missing difference, so the distance between the anchors cancels out. At size 180
  // and delta -20, a request for 200 sets the delta to 0.
  SetSizeDelta(_sizeDelta + size - Size());
}

Rect RectTransform::LocalRect() const {
  Resolve();
  return {-_size.X * _pivot.X, -_size.Y * _pivot.Y, _size.X, _size.Y};
}

Vector2 RectTransform::LocalPosition() const {
  Resolve();
  return _localPosition;
}

void RectTransform::SetLocalPosition(Vector2 position) {
  // Works like SetSize: the anchors' share of the local position cancels out.
  SetAnchoredPosition(_anchoredPosition + position - LocalPosition());
}

void RectTransform::SetScale(Vector2 scale) {
  if (scale == _scale) return;
  _scale = scale;
  MarkChanged();
}

void RectTransform::SetRotation(float degrees) {
  if (degrees == _rotation) return;
  _rotation = degrees;
  MarkChanged();
}

void RectTransform::SetDepth(float depth) {
  if (depth == _depth) return;
  _depth = depth;
  MarkChanged();
}

void RectTransform::SetWorldPosition(Vector2 position) {
  const RectTransform* parent = Parent();
  SetLocalPosition(parent == nullptr ? position : parent->ToLocal(position));
}

float RectTransform::WorldRotation() const {
  return Degrees(ToWorld().Right);
}

void RectTransform::SetWorldRotation(float degrees) {
  const RectTransform* parent = Parent();
  // With the parent at 30 degrees, a request for 90 stores 60.
  SetRotation(parent == nullptr ? degrees : degrees - parent->WorldRotation());
}

float RectTransform::WorldDepth() const {
  float depth = 0;
  // Depth is not cached, so each call walks up to the root.
  for (const RectTransform* at = this; at != nullptr; at = at->Parent()) depth += at->_depth;
  return depth;
}

const Matrix& RectTransform::ToWorld() const {
  Resolve();
  return _toWorld;
}

std::array<Vector2, 4> RectTransform::WorldCorners() const {
  // LocalRect resolves this object, so _toWorld can be read directly afterwards.
  const Engine::Rect rect = LocalRect();
  const Matrix& transform = _toWorld;
  return {transform.Point(rect.LowerLeft()), transform.Point({rect.Left(), rect.Top()}),
          transform.Point(rect.UpperRight()), transform.Point({rect.Right(), rect.Bottom()})};
}

void RectTransform::SetWorldTransform(const Matrix& transform) {
  const RectTransform* parent = Parent();
  // Expresses the wanted transform in the parent's space, where position, rotation and scale are
  // stored.
  const Matrix local = parent == nullptr ? transform : parent->ToWorld().Inverse() * transform;
  const float width = local.Right.Length();
  // A mirrored transform gets a negative Y scale.
  const float height = width == 0 ? local.Up.Length() : local.Area() / width;
  SetScale(Vector2{width, height});
  // A zero X axis has no direction, so the old rotation stays. The height above avoids dividing by
  // that zero width.
  if (width != 0) SetRotation(Degrees(local.Right));
  SetLocalPosition(local.Origin);
}

std::uint32_t RectTransform::Version() const {
  Resolve();
  return _version;
}

}  // namespace Engine
