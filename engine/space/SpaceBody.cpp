/*
 * Adds velocity times step length to the object's world position, so the velocity keeps to the
 * world's axes even under a turned or scaled parent.
 */
#include "engine/space/SpaceBody.h"

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"

namespace Engine {

TYPE(SpaceBody, SteppedComponent) {
  Field("velocity", &SpaceBody::_velocity);
  Field("frozen", &SpaceBody::_isFrozen);
  Field("swept", &SpaceBody::_isSwept);
  Requires<SpaceTransform>();
}

void SpaceBody::Step(float seconds) {
  if (_isFrozen || _velocity == Vector3()) return;
  if (SpaceTransform* transform = SpaceTransform::Of(Host())) {
    transform->SetWorldPosition(transform->WorldPosition() + _velocity * seconds);
  }
}

}  // namespace Engine
