/*
 * Shows the number of an animated counter as an army. Each change of the displayed number is
 * passed on as a score and as the state of the encounter, and the end of the animation shows the
 * counter's final score.
 */
#include "minigames/arithmetic_run/view/army/EnemyArmyView.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "minigames/arithmetic_run/view/army/UnitDeadEffects.h"

namespace Zemlo::ArithmeticRun {

TYPE(EnemyArmyView, ArmyView) {
  Requires<AnimatedCounter>();
}

SortedLinkedList::Comparer EnemyArmyView::UnitsComparer() const {
  return [](Vector3 added, Vector3 existing) { return added.Z < existing.Z; };  // those near the player first
}

void EnemyArmyView::OnUnitDead(Vector3 position) {
  if (auto* effects = FindService<IUnitDeadEffectsView>()) effects->OnEnemyUnitDead(position, *UnitTemplate());
}

void EnemyArmyView::OnEnable() {
  ArmyView::OnEnable();
  _counter = Host().GetComponent<AnimatedCounter>();
  if (_counter) {
    _counter->DisplayedScoreUpdatedEvent.Subscribe(this, &EnemyArmyView::OnDisplayedValueUpdated);
    _counter->AnimationFinishedEvent.Subscribe(this, &EnemyArmyView::OnAnimationFinished);
  }
  // Called directly to show the counter's score from the start, or 0 without a counter.
  OnAnimationFinished();
}

void EnemyArmyView::OnDisable() {
  if (_counter) {
    _counter->DisplayedScoreUpdatedEvent.Unsubscribe(this, &EnemyArmyView::OnDisplayedValueUpdated);
    _counter->AnimationFinishedEvent.Unsubscribe(this, &EnemyArmyView::OnAnimationFinished);
  }
  ArmyView::OnDisable();
}

void EnemyArmyView::OnDisplayedValueUpdated() {
  // A counter that displays nothing yet counts as 0.
  const std::int64_t displayed = _counter->DisplayedScore().value_or(0);
  ShowScore(displayed);
  // The fight lasts while the displayed number differs from the final one: counting from 10 down
  // to 4, it is on at 7 and over at 4.
  _fight.State = displayed != _counter->Score();
  ShowEncounter(_fight);
}

void EnemyArmyView::OnAnimationFinished() {
  ShowScore(_counter ? _counter->Score() : 0);
}

}  // namespace Zemlo::ArithmeticRun
