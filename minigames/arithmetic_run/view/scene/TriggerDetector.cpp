/*
 * Passes on the touches of the colliders on its own object as events, with and without the other
 * collider, after filtering them by layer.
 */
#include "minigames/arithmetic_run/view/scene/TriggerDetector.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo::ArithmeticRun {

TYPE(TriggerDetector, Component) {
  Field("_mask", &TriggerDetector::_mask);
  Event("onEnter", &TriggerDetector::Entered);
  Event("onColliderEnter", &TriggerDetector::ColliderEntered);
  Event("onExit", &TriggerDetector::Exited);
  Event("onColliderExit", &TriggerDetector::ColliderExited);
  Requires<Collider>();
}

void TriggerDetector::OnEnable() {
  for (Collider* collider : Host().GetComponents<Collider>()) {
    // Adds to the collider's mask instead of replacing it. Layers it already had can still report
    // touches, so OnEnter and OnExit test _mask again.
    collider->SetMask(collider->Mask() | _mask);
    collider->Entered.Add(this, &TriggerDetector::OnEnter);
    collider->Exited.Add(this, &TriggerDetector::OnExit);
  }
}

void TriggerDetector::OnEnter(const Ref<Collider>& other) {
  // The shift brings the bit of the other's layer to the lowest place: with the default mask,
  // layer 24 gives 1 and layer 3 gives 0.
  if (!IsRunning() || !other || (_mask >> other->Layer() & 1) == 0) return;
  Entered.Invoke();
  ColliderEntered.Invoke(other);
}

// Without its collider, the layer is unknown; the detector then reacts in any case.
void TriggerDetector::OnExit(const Ref<Collider>& other) {
  if (!IsRunning() || (other && (_mask >> other->Layer() & 1) == 0)) return;
  Exited.Invoke();
  ColliderExited.Invoke(other);
}

}  // namespace Zemlo::ArithmeticRun
