/*
 * Shows an obstacle with a threshold that the army or projectiles can change. StartEncounter hands
 * the view to the controller, and OnResolved shows a new threshold, either at once or as a count
 * during which the state is Active. Step times that count and resolves the promise that OnResolved
 * returned. Projectile hits take the direct way: they redraw from the data without a count.
 */
#include "minigames/arithmetic_run/view/obstacles/ThresholdEncounterBehaviour.h"

#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "engine/space/SpaceTransform.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/obstacles/ThresholdEncountersController.h"
#include "minigames/arithmetic_run/view/weapons/WeaponProjectileBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(ThresholdEncounterBehaviour, ObstacleView) {
  Field("_state", &ThresholdEncounterBehaviour::_state);
  Field("_thresholdCounter", &ThresholdEncounterBehaviour::_thresholdCounter).Optional();
  Field("_progressBar", &ThresholdEncounterBehaviour::_progressBar).Optional();
  Field("_colliderTransform", &ThresholdEncounterBehaviour::_colliderTransform).Optional();
  Field("_isInstant", &ThresholdEncounterBehaviour::_isInstant);
  Field("_scoreChangeDuration", &ThresholdEncounterBehaviour::_scoreChangeDuration);
  Handler("StartEncounter", &ThresholdEncounterBehaviour::StartEncounter);
  Handler("ResolveWeaponProjectile", &ThresholdEncounterBehaviour::ResolveWeaponProjectile);
}

Engine::Collider* ThresholdEncounterBehaviour::Collider() const {
  // Searched on first use and then kept; an unsuccessful search is repeated on the next call.
  if (!_collider) _collider = Host().GetComponentInChildren<Engine::Collider>(true);
  return _collider.Get();
}

ThresholdEncounterState ThresholdEncounterBehaviour::StateWith(std::int32_t threshold) {
  // 1 is still Default, while 0 and negative values are Resolved.
  return threshold < 1 ? ThresholdEncounterState::Resolved : ThresholdEncounterState::Default;
}

void ThresholdEncounterBehaviour::SetupInternal(std::shared_ptr<IThresholdEncounterData> data) {
  _data = std::move(data);
  // Set before ShowProgress below, which divides by it.
  _initialThreshold = static_cast<float>(_data->Threshold());
  if (_colliderTransform) FillLevelWidth(*_colliderTransform);
  _state.SetValue(_data->State());
  if (_thresholdCounter) _thresholdCounter->SetScore(_data->Threshold());
  ShowProgress(_data->Threshold());
}

void ThresholdEncounterBehaviour::ShowProgress(std::int32_t threshold) {
  if (_progressBar) {
    // Starting at 40, a threshold of 10 gives 0.25. A starting threshold of 0 gives 0 rather than
    // a division by zero.
    _progressBar->SetValue(_initialThreshold > 0 ? static_cast<float>(threshold) / _initialThreshold : 0);
  }
}

void ThresholdEncounterBehaviour::ShowThreshold() {
  if (_thresholdCounter) {
    _thresholdCounter->ForceSetScore(_data->Threshold());
    _thresholdCounter->AnimationFinishedEvent.Raise();  // for the troop that shows the number
  }
  ShowProgress(_data->Threshold());
}

void ThresholdEncounterBehaviour::StartEncounter() {
  auto* encounters = FindInGame(&Controller::Game::ThresholdEncounters);
  if (encounters == nullptr || _data == nullptr) return;
  encounters->ResolveEncounter(*this, GetScoreAnimationDuration());
  // Other states are not copied, since OnResolved may have set Active for a running count.
  if (_data->State() == ThresholdEncounterState::Resolved) _state.SetValue(_data->State());
}

Promise<> ThresholdEncounterBehaviour::OnResolved(std::int32_t newThreshold) {
  // No count is needed when there is no counter, the encounter is instant or the counter already
  // has the number. The caller then gets a resolved promise.
  if (!_thresholdCounter || _isInstant || newThreshold == _thresholdCounter->Score()) {
    ShowThreshold();
    _state.SetValue(StateWith(newThreshold));
    return Promise<>::Resolved();
  }
  _state.SetValue(ThresholdEncounterState::Active);
  _thresholdCounter->SetDuration(_scoreChangeDuration);
  _thresholdCounter->SetScore(newThreshold);
  ShowProgress(newThreshold);
  _newThreshold = newThreshold;
  _countingTime = _scoreChangeDuration;
  _counted = {};
  return _counted;
}

void ThresholdEncounterBehaviour::Step(float seconds) {
  if (!_counted.IsPending()) return;
  _countingTime -= seconds;
  // With a duration of 2 and steps of 0.75, the third step reaches -0.25 and ends the count.
  if (_countingTime > 0) return;
  // The state comes first, so that whoever waits for the promise finds the final one.
  _state.SetValue(StateWith(_newThreshold));
  // The copy keeps hold of this promise while it resolves, because a continuation may call
  // OnResolved and replace _counted.
  const Promise<> counted = _counted;
  counted.Resolve();
}

void ThresholdEncounterBehaviour::ResolveWeaponProjectile(const Ref<Engine::Collider>& collider) {
  auto* encounters = FindInGame(&Controller::Game::ThresholdEncounters);
  auto* projectile = collider ? collider->Host().GetComponent<WeaponProjectileBehaviour>() : nullptr;
  // The projectile may be null here, and the controller decides. On false the display stays as it
  // is.
  if (encounters == nullptr || !encounters->ResolveWeaponProjectile(*this, projectile)) return;
  ShowThreshold();
  _state.SetValue(_data->State());
}

}  // namespace Zemlo::ArithmeticRun
