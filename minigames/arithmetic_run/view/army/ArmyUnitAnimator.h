#pragma once

#include "engine/scene/Component.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Engine {
class Animator;
}

namespace Zemlo::ArithmeticRun {

class ArmyUnit;

// Lets a unit run, shoot or stand by the triggers "run", "shoot" and "idle" of its animator.
class ArmyUnitAnimator : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct ArmyUnitAnimatorType;

  void OnBehaviourChanged(ArmyUnitState state);
  Sequence Randomize();

  Ref<ArmyUnit> _unit;
  Ref<Animator> _animator;
};

}  // namespace Zemlo::ArithmeticRun
