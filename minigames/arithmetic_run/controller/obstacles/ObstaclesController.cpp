/*
 * Gives the obstacle controllers their way to the rest of the game. Init stores the game, and the
 * accessors ask it again on every call, so none of them may be used before Init has run. The
 * projectile helpers let the derived controllers check a hit, read its damage and use the
 * projectile up.
 */
#include "minigames/arithmetic_run/controller/obstacles/ObstaclesController.h"

#include "engine/base/Type.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/weapons/WeaponsProjectilesController.h"
#include "minigames/arithmetic_run/view/army/PlayerArmyView.h"
#include "minigames/arithmetic_run/view/weapons/WeaponProjectileBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(ObstaclesControllerBase, ArithmeticRunController) {
  Field("_spawnRoot", &ObstaclesControllerBase::_spawnRoot);
}

void ObstaclesControllerBase::Init(Controller::Game& game) {
  _game = &game;
}

LevelController& ObstaclesControllerBase::Level() const {
  return *_game->Level();
}
PlayerScoreController& ObstaclesControllerBase::Score() const {
  return *_game->PlayerScore();
}
PlayerPositionController& ObstaclesControllerBase::PlayerPosition() const {
  return *_game->PlayerPosition();
}
ObstaclesPositionController* ObstaclesControllerBase::Positions() const {
  return _game->ObstaclesPosition();
}
AnalyticsController* ObstaclesControllerBase::Analytics() const {
  return _game->Analytics();
}
IPlayerArmyView* ObstaclesControllerBase::PlayerArmy() const {
  // The cast gives null when the player's view is of another kind, and callers use that to choose
  // between the rules for an army and those for a single score.
  return dynamic_cast<IPlayerArmyView*>(Level().PlayerView());
}

bool ObstaclesControllerBase::CanHit(const WeaponProjectileBehaviour* projectile) {
  return projectile != nullptr && !projectile->IsMarkedForDestroy();
}
std::int32_t ObstaclesControllerBase::DamageOf(const WeaponProjectileBehaviour& projectile) {
  return projectile.ProjectileDamage();
}

void ObstaclesControllerBase::DestroyProjectile(WeaponProjectileBehaviour* projectile) const {
  // Does nothing in a game that has no projectiles controller.
  if (auto* projectiles = _game->WeaponsProjectiles()) projectiles->DestroyProjectile(projectile);
}

}  // namespace Zemlo::ArithmeticRun
