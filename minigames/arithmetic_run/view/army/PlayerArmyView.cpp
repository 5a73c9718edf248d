/*
 * Links the player's army to the score, the encounters and the physical body. The event handlers
 * mostly store what is to happen, a score change in _shownChange and a target in _moveTarget, and
 * Step carries it out bit by bit. In each step the score is counted first; then either the body
 * moves the army or the code does, depending on whether the body is frozen. OnDisable undoes the
 * registrations of OnEnable and drops both stored values, so nothing half done resumes later.
 */
#include "minigames/arithmetic_run/view/army/PlayerArmyView.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "engine/math/Easing.h"
#include "engine/space/SpaceBody.h"
#include "engine/space/SpaceTransform.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/controller/obstacles/ThresholdEncountersController.h"
#include "minigames/arithmetic_run/view/army/UnitDeadEffects.h"

namespace Zemlo::ArithmeticRun {

TYPE(PlayerArmyView, ArmyView) {
  Field("_rigidbody", &PlayerArmyView::_rigidbody);
  Field("_moveTowardsThreshold", &PlayerArmyView::_moveTowardsThreshold);
}

SortedLinkedList::Comparer PlayerArmyView::UnitsComparer() const {
  return [](Vector3 added, Vector3 existing) { return added.Z > existing.Z; };  // the front rows first
}

std::int32_t PlayerArmyView::ArmySpawnUnitThreshold() const {
  const IUnitsAmountProvider* amounts = UnitsAmountProvider();
  return amounts == nullptr ? 1 : amounts->ArmySpawnUnitThreshold();
}

SpaceTransform* PlayerArmyView::Transform() const {
  return SpaceTransform::Of(Host());
}

void PlayerArmyView::OnEnable() {
  ArmyView::OnEnable();
  Services::Core()->AddSceneService<IPlayerArmyView>(this);
  // The local position to which the army returns after an encounter.
  _restPosition = Transform()->Position();
  auto* game = FindService<Controller::Game>();
  if (game == nullptr) return;
  _thresholdEncountersController = game->ThresholdEncounters();
  if (_thresholdEncountersController) {
    _thresholdEncountersController->EncounterActiveStateChanged().Subscribe(this,
                                                                            &PlayerArmyView::OnEncounterStateChanged);
  }
  _playerScoreController = game->PlayerScore();
  if (!_playerScoreController) return;
  _playerScoreController->ScoreChanges().AddChangesApplier(*this, {this, &PlayerArmyView::OnPlayerScoreChanged});
  // Shows the present score without waiting for a first change.
  ShowScore(_playerScoreController->Score());
}

void PlayerArmyView::OnDisable() {
  // Another view may have registered itself in the meantime, and its entry must stay.
  if (FindService<IPlayerArmyView>() == this) Services::Core()->RemoveService<IPlayerArmyView>(this);
  if (_playerScoreController) {
    _playerScoreController->ScoreChanges().RemoveChangesApplier(*this, {this, &PlayerArmyView::OnPlayerScoreChanged});
  }
  if (_thresholdEncountersController) {
    _thresholdEncountersController->EncounterActiveStateChanged().Unsubscribe(this,
                                                                              &PlayerArmyView::OnEncounterStateChanged);
  }
  _shownChange.reset();
  _moveTarget = nullptr;
  ArmyView::OnDisable();
}

void PlayerArmyView::OnPlayerScoreChanged(PlayerScoreChanged& change) {
  // A new change replaces one still being counted. The count then starts from the new change's
  // PreviousScore, not from the number last shown.
  _shownChange.reset();
  _changeTime = 0;
  if (change.Animate) {
    _shownChange = change;
  } else {
    ShowScore(change.CurrentScore);
  }
}

void PlayerArmyView::OnUnitDead(Vector3 position) {
  if (auto* effects = FindService<IUnitDeadEffectsView>()) effects->OnPlayerUnitDead(position, *UnitTemplate());
}

void PlayerArmyView::OnEncounterStateChanged(EncounterActiveStateChangedData& data) {
  // An empty target sends the army back to its rest position.
  if (_moveTowardsThreshold) _moveTarget = data.Target;
  ShowEncounter(data);
}

void PlayerArmyView::Step(float seconds) {
  CountScore(seconds);
  // While the body is not frozen it moves the army itself, so the transform is left alone.
  if (_rigidbody && !_rigidbody->IsFrozen()) {
    RunOut();
  } else {
    MoveTowardsThreshold();
  }
}

// After the end of the level, the body moves the army until it comes to rest.
void PlayerArmyView::RunOut() {
  constexpr float Slow = 1.5f;  // units per second
  if (_rigidbody->Velocity().Length() < Slow) SetUnitsState(ArmyUnitState::Idle);
}

void PlayerArmyView::MoveTowardsThreshold() {
  constexpr float StepLength = 0.03f;
  SpaceTransform& place = *Transform();
  const auto nearer = [](Vector3 from, Vector3 to) {
    // The last step lands exactly on the goal: a way of 0.07 is covered in steps of 0.03, 0.03 and
    // 0.01. Without this the army would swing around the goal and never equal _restPosition.
    return Distance(from, to) <= StepLength ? to : from + (to - from).Normalized() * StepLength;
  };
  if (_moveTarget) {
    // The target is approached in world space, but the way back is measured in the parent's space,
    // so the rest position moves along with the parent.
    place.SetWorldPosition(nearer(place.WorldPosition(), _moveTarget->WorldPosition()));
  } else if (place.Position() != _restPosition) {
    place.SetPosition(nearer(place.Position(), _restPosition));
  }
}

void PlayerArmyView::CountScore(float seconds) {
  if (!_shownChange) return;
  _changeTime += seconds;
  // The clamp holds the share at 1 if the last step overshoots the duration.
  const float share = Easing(Ease::OutQuad)(std::clamp(_changeTime / _shownChange->AnimationDuration, 0.f, 1.f));
  // Computed as double, which keeps large scores more exact than float would.
  const double difference = static_cast<double>(_shownChange->CurrentScore) - _shownChange->PreviousScore;
  // From 100 to 80, half the time gives a share of 0.75 by the easing, and so a score of 85.
  // Falling scores work the same way, with a negative difference.
  const auto score = static_cast<std::int64_t>(std::round(_shownChange->PreviousScore + difference * share));
  // Rounding can reach the final score before the time is up, and the count ends then. It is
  // cleared before ShowScore, so a change that arrives during that call is not wiped out.
  if (score == _shownChange->CurrentScore) _shownChange.reset();
  ShowScore(score);
}

}  // namespace Zemlo::ArithmeticRun
