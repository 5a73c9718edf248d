#pragma once

#include <cstdint>

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Engine {

class SpaceBody;
class SpaceTransform;
class SpaceWorld;

// A solid that takes part in the contacts of the SpaceWorld above it. Two colliders are compared only if the mask of
// one of them contains the layer of the other. Needs a SpaceTransform on its object or above it.
class Collider : public Component {
 public:
  // Raised once when a contact with a collider in the mask begins, and once when it ends. The other collider is null at
  // the end of a contact if it was destroyed.
  Event<Ref<Collider>> Entered;
  Event<Ref<Collider>> Exited;

  int Layer() const { return _layer; }  // 0 to 31
  void SetLayer(int layer);
  std::uint32_t Mask() const { return _mask; }
  void SetMask(std::uint32_t mask);
  bool Meets(const Collider& other) const { return (_mask >> other._layer & 1) != 0; }

  // True if its whole way is checked in each step, so that it cannot pass through anything.
  bool IsSwept() const;
  void SetSwept(bool isSwept) { _isSwept = isSwept; }

  // In world units.
  Vector3 Center() const;
  virtual Vector3 HalfSize() const = 0;  // of the box around it, in its own directions
  // Returns the point of its bounding box, which is parallel to the axes, that is nearest to the given one.
  Vector3 ClosestPointOnBounds(Vector3 worldPoint) const;
  SpaceTransform* Transform() const { return _transform.Get(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend struct ColliderType;

  Vector3 _center;
  int _layer = 0;
  std::uint32_t _mask = 0;
  bool _isSwept = false;

  Ref<SpaceTransform> _transform;
  Ref<SpaceBody> _body;
  Ref<SpaceWorld> _world;
};

class SphereCollider final : public Collider {
 public:
  float Radius() const { return _radius; }  // in the object's own units
  float WorldRadius() const { return HalfSize().X; }
  Vector3 HalfSize() const override;

 private:
  friend struct SphereColliderType;
  float _radius = 0.5f;
};

class BoxCollider final : public Collider {
 public:
  Vector3 HalfSize() const override;

 private:
  friend struct BoxColliderType;
  Vector3 _size{1, 1, 1};
};

}  // namespace Engine
