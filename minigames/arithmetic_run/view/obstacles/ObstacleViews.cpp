#include "minigames/arithmetic_run/view/obstacles/ObstacleViews.h"

#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "engine/space/SpaceTransform.h"
#include "framework/core/FindService.h"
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
  return Host().GetComponentInChildren<Engine::Collider>(true);
}

void BonusBarObstacleBehaviour::SetupInternal(std::shared_ptr<IObstacleData> /*data*/) {
  const auto* game = FindService<Controller::Game>();
  if (game == nullptr) return;
  SpaceTransform::Of(Host())->SetScale({static_cast<float>(game->Level()->LevelWidth()), 1, 1});
}

void BonusBarObstacleBehaviour::ResolveCollision() {
  const auto* game = FindService<Controller::Game>();
  if (game != nullptr && game->BonusBars() != nullptr) game->BonusBars()->ResolveCollision(*this);
}

void DamageOverTimeFieldBehaviour::StartEncounter() {
  const auto* game = FindService<Controller::Game>();
  if (game != nullptr && game->DamageOverTimeFields() != nullptr) game->DamageOverTimeFields()->OnFieldEntered(*this);
}

void DamageOverTimeFieldBehaviour::FinishEncounter() {
  const auto* game = FindService<Controller::Game>();
  if (game != nullptr && game->DamageOverTimeFields() != nullptr) game->DamageOverTimeFields()->OnFieldLeft(*this);
}

// The army may still stand in it.
void DamageOverTimeFieldBehaviour::OnDisable() {
  FinishEncounter();
  ObstacleBehaviour::OnDisable();
}

}  // namespace Zemlo::ArithmeticRun
