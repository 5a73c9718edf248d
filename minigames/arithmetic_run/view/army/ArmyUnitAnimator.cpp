/*
 * Turns the state events of a unit into triggers of its animator. It listens from OnEnable to
 * OnDisable; a state with a trigger also starts a short sequence that randomizes the new
 * animation.
 */
#include "minigames/arithmetic_run/view/army/ArmyUnitAnimator.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/widgets/AnimatorRandomizer.h"
#include "minigames/arithmetic_run/view/army/ArmyUnit.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArmyUnitAnimator, Component) {
  Field("_unit", &ArmyUnitAnimator::_unit);
  Field("_animator", &ArmyUnitAnimator::_animator);
}

void ArmyUnitAnimator::OnEnable() {
  _unit->OnBehaviourChanged.Add(this, &ArmyUnitAnimator::OnBehaviourChanged);
}
void ArmyUnitAnimator::OnDisable() {
  // The unit may already be gone at this point.
  if (_unit) _unit->OnBehaviourChanged.Remove(this, &ArmyUnitAnimator::OnBehaviourChanged);
}

void ArmyUnitAnimator::OnBehaviourChanged(ArmyUnitState state) {
  switch (state) {
    case ArmyUnitState::Idle:
      _animator->SetTrigger("idle");
      break;
    case ArmyUnitState::Run:
      _animator->SetTrigger("run");
      break;
    case ArmyUnitState::Shoot:
      _animator->SetTrigger("shoot");
      break;
    case ArmyUnitState::Dead:
      // Returns instead of breaking, so a dead unit gets neither a trigger nor the randomizing
      // below.
      return;
  }
  StartSequence(Randomize());
}

// The units must not move in step. The animator changes its state in the next frame.
Sequence ArmyUnitAnimator::Randomize() {
  // Randomizing right after the trigger would still act on the old animation. An animator without
  // a randomizer just plays on.
  co_await WaitForFrames(2);
  if (auto* randomizer = _animator->Host().GetComponent<AnimatorRandomizer>()) randomizer->Randomize();
}

}  // namespace Zemlo::ArithmeticRun
