/*
 * Decides how the player gets past an encounter. An army that arrives with a duration of 0 loses
 * the units in contact and runs on. Otherwise the encounter becomes active, which listeners are
 * told, and is then either paid from the score or, for an armed player who has been stopped, shot
 * down by projectiles. Release ends such a hold by restoring the movement and clearing the active
 * state.
 */
#include "minigames/arithmetic_run/controller/obstacles/ThresholdEncountersController.h"

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/controller/analytics/AnalyticsController.h"
#include "minigames/arithmetic_run/model/Numbers.h"
#include "minigames/arithmetic_run/view/army/PlayerArmyView.h"
#include "minigames/arithmetic_run/view/obstacles/ThresholdEncounterBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(ThresholdEncountersController, ObstaclesControllerBase) {}

// Called before the next level's army exists, which would begin to run when the encounter ends.
void ThresholdEncountersController::Cleanup() {
  // Touches kept from the old level must not cost units in the next one.
  _touchedInLastStep.clear();
  if (_isAnyEncounterActive) SetActiveState(false, nullptr);
}

void ThresholdEncountersController::SetActiveState(bool isActive, Ref<SpaceTransform> target) {
  _isAnyEncounterActive = isActive;
  _activeState.State = isActive;
  _activeState.Target = std::move(target);
  _encounterActiveStateChanged.Raise(_activeState);
}

void ThresholdEncountersController::ResolveEncounter(ThresholdEncounterBehaviour& view, float animationDuration) {
  const std::shared_ptr<ThresholdEncounter> encounter = GetData(view);
  if (encounter == nullptr || encounter->State() != ThresholdEncounterState::Default) return;
  const bool isInstant = animationDuration == 0;
  // This path neither stops the player nor raises the active state event. The touch is also
  // queued, so that the units in contact are counted once more in the next step.
  if (isInstant && PlayerArmy() != nullptr) {
    ResolveAsArmy({encounter, &view});
    _touchedInLastStep.push_back({encounter, &view});
    return;
  }
  // From here on a further call for the same encounter ends at the state check above, so it is
  // charged once.
  if (!encounter->TryChangeToActiveState()) return;
  SetActiveState(true, SpaceTransform::Of(view.Host()));
  if (!isInstant) PlayerPosition().SetPlayerMovement(std::make_shared<StopMovement>());
  const bool isArmed = Data()->Player()->IsWeaponEquipped();
  // Nothing is paid here. The player stands still until ResolveWeaponProjectile has brought the
  // threshold below 1 and calls Release.
  if (isArmed && !isInstant) return;  // the weapons decide
  const std::int32_t paid = Score().TryAddScore(-encounter->Threshold(), animationDuration);
  if (auto* analytics = Analytics(); analytics != nullptr && !isArmed) {
    analytics->AddEvent(Controller::Analytics::ThresholdEncounterAnalyticsEvent(*encounter, Score().Score()));
  }
  // The paid amount is a negative change, so the sum is what remains unpaid: a threshold of 30 and
  // a change of -20 give 10.
  view.OnResolved(encounter->Threshold() + paid).Then(this, [this, encounter, data = Root()->Data()] {
    // The view may finish after the root's data has been replaced, and the new run must not be
    // released by an old encounter. The state change fails if the encounter was resolved in the
    // meantime, which avoids a second release.
    if (Root()->Data() == data && encounter->TryChangeToResolvedState()) Release();
  });
}

void ThresholdEncountersController::Release() {
  PlayerPosition().SetDefaultMovement();
  SetActiveState(false, nullptr);
}

// The units that follow closely are lost in the next step.
void ThresholdEncountersController::StepLevel(float /*seconds*/) {
  // The list is emptied before the loop, so a touch is handled once and one added meanwhile waits
  // for the next step.
  for (const Touched& touched : std::exchange(_touchedInLastStep, {})) ResolveAsArmy(touched);
}

void ThresholdEncountersController::ResolveAsArmy(const Touched& touched) {
  IPlayerArmyView* army = PlayerArmy();
  const Collider* collider = touched.View ? touched.View->Collider() : nullptr;
  if (army == nullptr || collider == nullptr) return;
  const std::int32_t count = army->GetCollisionsCount(*collider, false);
  // Without contact the encounter keeps its state and can still be resolved later.
  if (count < 1) return;
  touched.Encounter->TryChangeToActiveState();
  touched.Encounter->TryChangeToResolvedState();
  Score().TryAddScore(-count);
}

bool ThresholdEncountersController::ResolveWeaponProjectile(const ThresholdEncounterBehaviour& view,
                                                            WeaponProjectileBehaviour* projectile) {
  const std::shared_ptr<ThresholdEncounter> encounter = GetData(view);
  if (encounter == nullptr || !CanHit(projectile)) return false;
  const std::int32_t damage = DamageOf(*projectile);
  encounter->TryResolveWeaponProjectileDamage(damage);
  if (encounter->State() == ThresholdEncounterState::Active) {
    // Shooting costs units only while the encounter is active. With a multiplier of 0.5 and a
    // damage of 3, the 1.5 is cut to 1.
    const float reflected = encounter->ProjectileDamageReflectionMultiplier() * static_cast<float>(damage);
    Score().TryAddScore(-Truncate(reflected));
  }
  if (encounter->Threshold() < 1) {
    // The change to active fails if the encounter was active already, which means that it holds
    // the player. One that is shot down from afar passes through both states here and has nobody
    // to release.
    const bool isHolding = !encounter->TryChangeToActiveState();
    if (encounter->TryChangeToResolvedState() && isHolding) Release();
  }
  // A projectile that finds or makes the encounter resolved flies on; otherwise it is used up.
  if (encounter->State() != ThresholdEncounterState::Resolved) DestroyProjectile(projectile);
  return true;
}

}  // namespace Zemlo::ArithmeticRun
