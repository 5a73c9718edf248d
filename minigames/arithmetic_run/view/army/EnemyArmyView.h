#pragma once

#include "minigames/arithmetic_run/view/army/ArmyView.h"

namespace Zemlo {
class AnimatedCounter;
}

namespace Zemlo::ArithmeticRun {

// Shows the number of the counter on its object as enemies. They shoot while it counts.
class EnemyArmyView : public ArmyView {
 public:
  ArmyUnitState DefaultUnitsState() const override { return ArmyUnitState::Idle; }
  SortedLinkedList::Comparer UnitsComparer() const override;
  void OnUnitDead(Vector3 position) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Step(float /*seconds*/) override {}

 private:
  void OnDisplayedValueUpdated();
  void OnAnimationFinished();

  Ref<AnimatedCounter> _counter;
  EncounterActiveStateChangedData _fight;
};

}  // namespace Zemlo::ArithmeticRun
