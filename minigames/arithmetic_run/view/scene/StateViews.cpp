/*
 * Turns the state of the running game into values for switches, a progress bar and a text. The
 * components subscribe to an event and then call Apply themselves, so that the present state shows
 * without waiting for a change. LevelCompletionTracker stands in between: it gathers the length
 * and the player's distance and raises its own event, from which LevelProgress and
 * LevelStagesTracker compute what they show. LevelLook depends on the level's index instead.
 */
#include "minigames/arithmetic_run/view/scene/StateViews.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/LevelStateController.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/obstacles/ThresholdEncountersController.h"
#include "minigames/arithmetic_run/controller/weapons/PlayerWeaponController.h"
#include "minigames/arithmetic_run/view/weapons/WeaponSlotBehaviour.h"

namespace Zemlo::ArithmeticRun {

using EncounterWeaponState = ThresholdEncounterStateBehaviour::WeaponState;
ENUM(EncounterWeaponState, Disabled, Default, WeaponSlot);

TYPE(GameStateBehaviour, Component) {
  Field("_isStarted", &GameStateBehaviour::_isStarted);
  Field("_isFinished", &GameStateBehaviour::_isFinished);
  Field("_result", &GameStateBehaviour::_result);
}
TYPE(IsMovingBehaviour, Component) {
  Field("_isMoving", &IsMovingBehaviour::_isMoving);
}
TYPE(IsStopMovementActiveBehaviour, Component) {
  Field("_isStopped", &IsStopMovementActiveBehaviour::_isStopped);
}
TYPE(ThresholdEncounterStateBehaviour, Component) {
  Field("_isEncounterActive", &ThresholdEncounterStateBehaviour::_isEncounterActive);
  Field("_weaponState", &ThresholdEncounterStateBehaviour::_weaponState);
  Field("_weaponSlot", &ThresholdEncounterStateBehaviour::_weaponSlot).Optional();
}
TYPE(LevelCompletionTracker, Component) {}
TYPE(LevelProgress, Component) {
  Field("_completionTracker", &LevelProgress::_completionTracker);
  Field("_progressBar", &LevelProgress::_progressBar).Optional();
  Field("_percent", &LevelProgress::_percent).Optional();
}
TYPE(LevelStagesTracker, Component) {
  Field("_completionTracker", &LevelStagesTracker::_completionTracker);
  Field("_stages", &LevelStagesTracker::_stages);
  Field("_currentStage", &LevelStagesTracker::_currentStage);
}
TYPE(LevelLook, Component) {
  Field("_looks", &LevelLook::_looks);
  Field("_look", &LevelLook::_look);
}

void GameStateBehaviour::OnEnable() {
  auto* state = FindInGame(&Controller::Game::LevelState);
  if (state == nullptr) return;
  state->GameStateChangedEvent().Subscribe(this, &GameStateBehaviour::Apply);
  Apply();
}

// The controller is looked up again, because OnEnable does not keep it, and it may be gone by now.
void GameStateBehaviour::OnDisable() {
  auto* state = FindInGame(&Controller::Game::LevelState);
  if (state != nullptr) state->GameStateChangedEvent().Unsubscribe(this, &GameStateBehaviour::Apply);
}

void GameStateBehaviour::Apply() {
  const ILevelStateData* state = FindService<Controller::Game>()->LevelState()->LevelStateData();
  // Without state data the switches keep their values.
  if (state == nullptr) return;
  _isStarted.SetValue(state->IsStarted());
  _isFinished.SetValue(state->IsFinished());
  _result.SetValue(state->Result());
}

void IsMovingBehaviour::OnEnable() {
  _playerPositionController = FindInGame(&Controller::Game::PlayerPosition);
  if (!_playerPositionController) return;
  _playerPositionController->CurrentMovementChangedEvent().Subscribe(this, &IsMovingBehaviour::Apply);
  _playerPositionController->PlayerPositionChangedEvent().Subscribe(this, &IsMovingBehaviour::Apply);
  Apply();
}

// Two events lead here, because standing still has two causes: stopped movement and a speed of
// zero.
void IsMovingBehaviour::Apply() {
  const bool isMoving =
      !_playerPositionController->IsStopped() && _playerPositionController->PlayerSpeed() != Vector2();
  _isMoving.SetValue(isMoving);
}

void IsStopMovementActiveBehaviour::OnEnable() {
  _playerPositionController = FindInGame(&Controller::Game::PlayerPosition);
  if (!_playerPositionController) return;
  _playerPositionController->CurrentMovementChangedEvent().Subscribe(this, &IsStopMovementActiveBehaviour::Apply);
  Apply();
}

void IsStopMovementActiveBehaviour::Apply() {
  _isStopped.SetValue(_playerPositionController->IsStopped());
}

void ThresholdEncounterStateBehaviour::OnEnable() {
  _thresholdEncountersController = FindInGame(&Controller::Game::ThresholdEncounters);
  if (!_thresholdEncountersController) return;
  _thresholdEncountersController->EncounterActiveStateChanged().Subscribe(this,
                                                                          &ThresholdEncounterStateBehaviour::Apply);
  Apply();
}

// The weapon matters only during an encounter, and only if a slot is linked: without _weaponSlot
// an armed player still gets Default. With no active encounter the state is Disabled in either
// case.
void ThresholdEncounterStateBehaviour::Apply() {
  const bool isActive = _thresholdEncountersController->IsAnyEncounterActive();
  _isEncounterActive.SetValue(isActive);
  const auto* weapons = _weaponSlot ? FindInGame(&Controller::Game::PlayerWeapon) : nullptr;
  const bool isArmed = weapons != nullptr && weapons->GetCurrentWeapon() != nullptr;
  _weaponState.SetValue(!isActive ? WeaponState::Disabled : isArmed ? WeaponState::WeaponSlot : WeaponState::Default);
}

// The subscription comes before Bind, which ends early while there is no position controller, so
// it stands in that case too.
void LevelCompletionTracker::OnEnable() {
  if (!Services::Initialized()) return;
  Services::Core()->EventsHub->Subscribe<LevelInitializedEventData>(this);
  Bind();
}

void LevelCompletionTracker::OnDisable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<LevelInitializedEventData>(this);
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Unsubscribe(this, &LevelCompletionTracker::Apply);
}

void LevelCompletionTracker::Bind() {
  _playerPositionController = FindInGame(&Controller::Game::PlayerPosition);
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Subscribe(this, &LevelCompletionTracker::Apply);
  Apply();
}

// The length ends at the finish line: a level of 100 with an offset of 10 gives 90. Both values
// are written before the event is raised, because its listeners read them from here.
void LevelCompletionTracker::Apply() {
  const auto* level = FindInGame(&Controller::Game::Level);
  if (level == nullptr) return;
  _levelLength = static_cast<float>(level->LevelLength()) - level->FinishLineDistanceOffset();
  _levelDistance = _playerPositionController->PlayerPosition().Y;
  _dataChangedEvent.Raise();
}

void LevelProgress::OnEnable() {
  _completionTracker->OnDataChangedEvent().Subscribe(this, &LevelProgress::Apply);
  Apply();
}
void LevelProgress::OnDisable() {
  // The tracker is a separate component and may be gone before this one is disabled.
  if (_completionTracker) _completionTracker->OnDataChangedEvent().Unsubscribe(this, &LevelProgress::Apply);
}

// A distance of 45 out of 90 gives a share of 0.5 and the text 50. The cast drops the fraction, so
// 99.9 shows as 99. Beyond the finish line the share exceeds 1: the text stays at 100, while the
// bar receives the unbounded value. A length of 0 gives a share of 0 instead of a division.
void LevelProgress::Apply() {
  const float length = _completionTracker->LevelLength();
  const float share = length > 0 ? _completionTracker->LevelDistance() / length : 0;
  if (_progressBar) _progressBar->SetValue(share);
  if (_percent) _percent->SetText(static_cast<int>(std::clamp(share, 0.f, 1.f) * 100));
}

void LevelStagesTracker::OnEnable() {
  _completionTracker->OnDataChangedEvent().Subscribe(this, &LevelStagesTracker::Apply);
  Apply();
}

void LevelStagesTracker::Apply() {
  const float distance = _completionTracker->LevelDistance();
  const float length = _completionTracker->LevelLength();
  // This also keeps a length or a number of stages of 0 out of the division below.
  if (distance == 0 || length <= 0 || _stages < 1) {
    _currentStage.SetValue(0);
  } else if (distance == length - 1) {
    _currentStage.SetValue(_stages + 1);
  } else {
    // Stages count from 1, and a boundary belongs to the stage before it: with a length of 90 and
    // 3 stages, a distance of 30 gives ceil(1) = 1, 31 gives 2 and 90 gives 3.
    _currentStage.SetValue(static_cast<int>(std::ceil(distance / (length / static_cast<float>(_stages)))));
  }
}

void LevelLook::OnEnable() {
  if (!Services::Initialized()) return;
  Services::Core()->EventsHub->Subscribe<LevelInitializedEventData>(this);
  Apply();
}

void LevelLook::OnDisable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<LevelInitializedEventData>(this);
}

void LevelLook::Apply() {
  const auto* game = FindService<Controller::Game>();
  if (game == nullptr || game->Player() == nullptr) return;
  // The looks repeat in turn: with 3 looks, level index 4 gets look 1. The first bound turns a
  // negative index into 0, and the second avoids a remainder by zero.
  _look.SetValue(std::max(game->Level()->LevelIndex(), 0) % std::max(_looks, 1));
}

}  // namespace Zemlo::ArithmeticRun
