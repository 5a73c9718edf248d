/*
 * Converts between an object's own space and the world by following the chain of nearest
 * transforms above it. On the way up, each link applies scale, then rotation, then position; on
 * the way down they are undone in reverse. The link to the parent is cached and looked up again
 * when the version of the scene tree differs.
 */
#include "engine/space/SpaceTransform.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneTree.h"

namespace Engine {

TYPE(SpaceTransform, Component) {
  Field("position", &SpaceTransform::_position);
  Field("angles", &SpaceTransform::_angles);
  Field("scale", &SpaceTransform::_scale);
  Field("projected", &SpaceTransform::_isProjected);
}

namespace {

Vector3 Multiply(Vector3 a, Vector3 b) {
  return {a.X * b.X, a.Y * b.Y, a.Z * b.Z};
}
float Divide(float value, float scale) {
  // An axis scaled to 0 has lost its coordinate, so it converts back to 0 instead of infinity or
  // NaN.
  return scale == 0 ? 0 : value / scale;
}

}  // namespace

SpaceTransform* SpaceTransform::Of(const SceneObject& object) {
  for (const SceneObject* at = &object; at != nullptr; at = at->Parent()) {
    for (const auto& component : at->Components()) {
      if (typeid(*component) == typeid(SpaceTransform)) return static_cast<SpaceTransform*>(component.get());
    }
  }
  return nullptr;
}

SpaceTransform* SpaceTransform::Parent() const {
  if (const std::uint64_t version = SceneTree::TreeVersion(); _treeVersion != version) {
    _treeVersion = version;
    _parent = Host().Parent() == nullptr ? nullptr : Of(*Host().Parent());
  }
  return _parent;
}

Vector3 SpaceTransform::ToWorld(Vector3 point) const {
  for (const SpaceTransform* at = this; at != nullptr; at = at->Parent()) {
    // With position (1, 0, 0), no rotation and scale 2, the point (3, 0, 0) becomes (7, 0, 0) in
    // the parent's space.
    point = at->_position + at->_rotation * Multiply(at->_scale, point);
  }
  return point;
}

Vector3 SpaceTransform::ToLocal(Vector3 worldPoint) const {
  const SpaceTransform* parent = Parent();
  // The recursion undoes the outermost transform first, so the point is in the parent's space when
  // this object's position is subtracted.
  if (parent != nullptr) worldPoint = parent->ToLocal(worldPoint);
  const Vector3 turned = _rotation.Inverse() * (worldPoint - _position);
  return {Divide(turned.X, _scale.X), Divide(turned.Y, _scale.Y), Divide(turned.Z, _scale.Z)};
}

Vector3 SpaceTransform::WorldPosition() const {
  const SpaceTransform* parent = Parent();
  return parent == nullptr ? _position : parent->ToWorld(_position);
}

void SpaceTransform::SetWorldPosition(Vector3 position) {
  const SpaceTransform* parent = Parent();
  _position = parent == nullptr ? position : parent->ToLocal(position);
}

Quaternion SpaceTransform::WorldRotation() const {
  const SpaceTransform* parent = Parent();
  return parent == nullptr ? _rotation : parent->WorldRotation() * _rotation;
}

Vector3 SpaceTransform::WorldScale() const {
  Vector3 scale = _scale;
  for (const SpaceTransform* at = Parent(); at != nullptr; at = at->Parent()) scale = Multiply(scale, at->_scale);
  return scale;
}

}  // namespace Engine
