#pragma once

#include "engine/math/Vector3.h"
#include "engine/space/SpaceWorld.h"

namespace Engine {

// Moves its object at a constant velocity, in the steps of the SpaceWorld above it. There is no gravity, and contacts
// do not stop it. A frozen body stays where its SpaceTransform puts it.
class SpaceBody final : public SteppedComponent {
 public:
  Vector3 Velocity() const { return _velocity; }  // world units per second
  void SetVelocity(Vector3 velocity) { _velocity = velocity; }
  bool IsFrozen() const { return _isFrozen; }
  void SetFrozen(bool isFrozen) { _isFrozen = isFrozen; }
  // Applies to all colliders on its object and below it; see Collider::IsSwept.
  bool IsSwept() const { return _isSwept; }
  void SetSwept(bool isSwept) { _isSwept = isSwept; }

 protected:
  void Step(float seconds) override;
  int StepOrder() const override { return StepOrders::Bodies; }

 private:
  friend struct SpaceBodyType;

  Vector3 _velocity;
  bool _isFrozen = false;
  bool _isSwept = false;
};

}  // namespace Engine
