/*
 * Forwards the collisions of bonus bars and damage fields to their controllers, which decide what
 * follows; when no controller is found, the calls do nothing. A bar also stretches to the width of
 * the lane at setup. A field reports entering and leaving separately, and reports leaving again
 * when it is disabled.
 */
#include "minigames/arithmetic_run/view/obstacles/ObstacleViews.h"

#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/obstacles/BonusBarsController.h"
#include "minigames/arithmetic_run/controller/obstacles/DamageOverTimeFieldsController.h"

namespace Zemlo::ArithmeticRun {

TYPE(BonusBarObstacleBehaviour, ObstacleView) {
  Handler("ResolveCollision", &BonusBarObstacleBehaviour::ResolveCollision);
}
TYPE(DamageOverTimeFieldBehaviour, ObstacleView) {
  Handler("StartEncounter", &DamageOverTimeFieldBehaviour::StartEncounter);
  Handler("FinishEncounter", &DamageOverTimeFieldBehaviour::FinishEncounter);
}

Engine::Collider* BonusBarObstacleBehaviour::Collider() const {
  // Searched anew on each call, so callers that need it often should keep the result.
  return Host().GetComponentInChildren<Engine::Collider>(true);
}

void BonusBarObstacleBehaviour::SetupInternal(std::shared_ptr<IObstacleData> /*data*/) {
  FillLevelWidth(*SpaceTransform::Of(Host()));
}

void BonusBarObstacleBehaviour::ResolveCollision() {
  if (auto* bars = FindInGame(&Controller::Game::BonusBars)) bars->ResolveCollision(*this);
}

void DamageOverTimeFieldBehaviour::StartEncounter() {
  if (auto* fields = FindInGame(&Controller::Game::DamageOverTimeFields)) fields->OnFieldEntered(*this);
}

void DamageOverTimeFieldBehaviour::FinishEncounter() {
  if (auto* fields = FindInGame(&Controller::Game::DamageOverTimeFields)) fields->OnFieldLeft(*this);
}

// The army may still stand in it.
void DamageOverTimeFieldBehaviour::OnDisable() {
  // Sent even if the army never entered or has already left, so OnFieldLeft has to accept a leave
  // without a matching entry.
  FinishEncounter();
  ObstacleBehaviour::OnDisable();
}

}  // namespace Zemlo::ArithmeticRun
