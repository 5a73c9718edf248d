/*
 * Connects a collider to the transform, body and contact world around it and computes its bounds
 * in world units. Enabling looks these up and registers the collider, and disabling removes it
 * again. Layer and mask are read only on registration, so a change of either goes through both
 * steps. The shapes differ just in HalfSize, on which the shared bounds are built.
 */
#include "engine/space/Collider.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/space/SpaceBody.h"
#include "engine/space/SpaceTransform.h"
#include "engine/space/SpaceWorld.h"

namespace Engine {

TYPE(Collider, Component) {
  Field("center", &Collider::_center);
  Field("layer", &Collider::_layer);
  Field("mask", &Collider::_mask);
  Field("swept", &Collider::_isSwept);
  Event("onEnter", &Collider::Entered);
  Event("onExit", &Collider::Exited);
}
TYPE(SphereCollider, Collider) {
  Field("radius", &SphereCollider::_radius);
}
TYPE(BoxCollider, Collider) {
  Field("size", &BoxCollider::_size);
}

void Collider::OnEnable() {
  // Comes before Add, which shifts a 32-bit one by the layer.
  _layer = std::clamp(_layer, 0, 31);
  _transform = SpaceTransform::Of(Host());
  _body = Host().GetComponentInParent<SpaceBody>();
  _world = Host().GetComponentInParent<SpaceWorld>();
  if (_world && _transform) _world->Contacts().Add(*this);
}

void Collider::OnDisable() {
  if (_world) _world->Contacts().Remove(*this);
}

// The filter of a pair is read when it is added.
void Collider::OnFieldsChanged() {
  if (!IsRunning()) return;
  // The collider returns under a new id, so its current contacts end and begin again at the next
  // update.
  OnDisable();
  OnEnable();
}

void Collider::SetLayer(int layer) {
  // Setting the same layer must not restart the contacts.
  if (layer == _layer) return;
  _layer = layer;
  OnFieldsChanged();
}

void Collider::SetMask(std::uint32_t mask) {
  if (mask == _mask) return;
  _mask = mask;
  OnFieldsChanged();
}

bool Collider::IsSwept() const {
  return _isSwept || (_body && _body->IsSwept());
}

Vector3 Collider::Center() const {
  return _transform ? _transform->ToWorld(_center) : _center;
}

Vector3 Collider::ClosestPointOnBounds(Vector3 worldPoint) const {
  const Quaternion rotation = _transform ? _transform->WorldRotation() : Quaternion();
  const Vector3 half = HalfSize();
  const std::array<Vector3, 3> edges{rotation * Vector3(half.X, 0, 0), rotation * Vector3(0, half.Y, 0),
                                     rotation * Vector3(0, 0, half.Z)};
  Vector3 reach;
  // Adding the absolute parts of the turned half edges gives the reach along each axis. A box with
  // half size (1, 1, 1), turned 45 degrees around Z, reaches about (1.41, 1.41, 1).
  for (const Vector3 edge : edges) reach += Vector3(std::abs(edge.X), std::abs(edge.Y), std::abs(edge.Z));
  const Vector3 center = Center();
  // A point inside the bounds comes back unchanged.
  return {std::clamp(worldPoint.X, center.X - reach.X, center.X + reach.X),
          std::clamp(worldPoint.Y, center.Y - reach.Y, center.Y + reach.Y),
          std::clamp(worldPoint.Z, center.Z - reach.Z, center.Z + reach.Z)};
}

Vector3 SphereCollider::HalfSize() const {
  const Vector3 scale = Transform() == nullptr ? Vector3(1, 1, 1) : Transform()->WorldScale();
  // The largest scale applies to all directions, so it stays a sphere: radius 0.5 at scale (1, -3,
  // 2) becomes 1.5.
  const float radius = _radius * std::max({std::abs(scale.X), std::abs(scale.Y), std::abs(scale.Z)});
  return {radius, radius, radius};
}

Vector3 BoxCollider::HalfSize() const {
  const Vector3 scale = Transform() == nullptr ? Vector3(1, 1, 1) : Transform()->WorldScale();
  // Mirroring makes a scale negative, but a half size must not be.
  return {std::abs(_size.X * scale.X) / 2, std::abs(_size.Y * scale.Y) / 2, std::abs(_size.Z * scale.Z) / 2};
}

}  // namespace Engine
