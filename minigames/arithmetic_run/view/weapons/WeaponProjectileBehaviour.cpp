/*
 * Moves projectiles and times the effects around them. A lane projectile gets its velocity once,
 * in Setup, and its body carries it on, while an enemy's projectile is steered in Step until it
 * reaches the player and Explode hides it and lowers the score. The animation's two Setup
 * overloads, one following a muzzle and one staying in place, share Play; Step or OnDisable then
 * ends the run through Finish, which resolves its promise. The destroyer hands projectiles that
 * touch it to the projectiles controller.
 */
#include "minigames/arithmetic_run/view/weapons/WeaponProjectileBehaviour.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "engine/ui/graphic/ParticleEffect.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/controller/Utils.h"
#include "minigames/arithmetic_run/controller/weapons/WeaponsProjectilesController.h"

namespace Zemlo::ArithmeticRun {

TYPE(WeaponProjectileBehaviour, Component) {
  Field("_rigidbody", &WeaponProjectileBehaviour::_rigidbody);
  Requires<SpaceTransform>();
}
TYPE(WeaponProjectileAnimationBehaviour, SteppedComponent) {
  Field("_enable", &WeaponProjectileAnimationBehaviour::_enable).Optional();
  Field("_particle", &WeaponProjectileAnimationBehaviour::_particle).Optional();
  Field("_animationTime", &WeaponProjectileAnimationBehaviour::_animationTime);
  Requires<SpaceTransform>();
}
TYPE(ProjectilesDestroyerBehaviour, Component) {
  Handler("OnProjectileCollision", &ProjectilesDestroyerBehaviour::OnProjectileCollision);
}
TYPE(EnemyProjectileTargetPlayerBehaviour, SteppedComponent) {
  Field("_projectile", &EnemyProjectileTargetPlayerBehaviour::_projectile);
  Field("_projectileStartPosition", &EnemyProjectileTargetPlayerBehaviour::_projectileStartPosition);
  Field("_explosion", &EnemyProjectileTargetPlayerBehaviour::_explosion).Optional();
  Field("_projectileSpeed", &EnemyProjectileTargetPlayerBehaviour::_projectileSpeed);
  Field("_onHitDamage", &EnemyProjectileTargetPlayerBehaviour::_onHitDamage);
}

void WeaponProjectileBehaviour::Setup(std::shared_ptr<const WeaponProjectileInstanceData> data) {
  _data = std::move(data);
  const WeaponProjectileSpawnTemplateData& weapon = *_data->WeaponTemplateData;
  // Without a muzzle the projectile starts at the world origin, shifted by the spread offset.
  const Vector3 muzzle = weapon.SpawnProjectilePosition ? weapon.SpawnProjectilePosition->WorldPosition() : Vector3();
  SpaceTransform::Of(Host())->SetWorldPosition(muzzle + _data->SpreadOffset);
  const Vector2 speed = weapon.WeaponProjectile->Speed();
  // The second component of the flat speed becomes depth: (1, 8) gives the velocity (1, 0, 8),
  // with no vertical part.
  _rigidbody->SetVelocity({speed.X, 0, speed.Y});
}

void WeaponProjectileBehaviour::Stop() {
  _rigidbody->SetVelocity({});
}

Promise<> WeaponProjectileAnimationBehaviour::Setup(bool isAwaited, Vector3 spreadOffset, Ref<SpaceTransform> start) {
  _start = std::move(start);
  _spreadOffset = spreadOffset;
  Place();
  return Play(isAwaited);
}

Promise<> WeaponProjectileAnimationBehaviour::Setup(bool isAwaited, Vector3 position) {
  // Clearing the start makes Place do nothing, so a reused animation no longer follows its former
  // muzzle.
  _start = nullptr;
  _spreadOffset = {};
  SpaceTransform::Of(Host())->SetWorldPosition(position);
  return Play(isAwaited);
}

void WeaponProjectileAnimationBehaviour::Place() {
  if (_start) SpaceTransform::Of(Host())->SetWorldPosition(_start->WorldPosition() + _spreadOffset);
}

Promise<> WeaponProjectileAnimationBehaviour::Play(bool isAwaited) {
  // Ends a run that is still going, so that whoever awaits it is released before _played is
  // replaced.
  Finish();
  SetStateSafe(_enable, 1);
  _time = 0;
  // The new promise is pending even when nobody awaits it, because Step uses it to tell whether a
  // run is going on.
  _played = {};
  return isAwaited ? _played : Promise<>::Resolved();
}

bool WeaponProjectileAnimationBehaviour::IsFinished() const {
  // With a particle effect, the effect alone decides and _animationTime has no influence.
  return _particle ? !_particle->IsPlaying() : _time >= _animationTime;
}

void WeaponProjectileAnimationBehaviour::Step(float seconds) {
  if (!_played.IsPending()) return;
  Place();
  _time += seconds;
  if (IsFinished()) Finish();
}

void WeaponProjectileAnimationBehaviour::OnDisable() {
  SteppedComponent::OnDisable();
  // A disabled animation gets no further end from Step, so its waiters are released here.
  Finish();
}

void WeaponProjectileAnimationBehaviour::Finish() {
  // The switch goes to 0 before the promise resolves; in the other order, a waiter that starts a
  // new run would have its 1 overwritten.
  SetStateSafe(_enable, 0);
  const Promise<> played = _played;  // whoever waits may start it anew
  played.Resolve();
}

void ProjectilesDestroyerBehaviour::OnProjectileCollision(const Ref<Collider>& collider) {
  auto* projectile = collider ? collider->Host().GetComponent<WeaponProjectileBehaviour>() : nullptr;
  auto* projectiles = FindInGame(&Controller::Game::WeaponsProjectiles);
  if (projectile != nullptr && projectiles != nullptr) projectiles->DestroyProjectile(projectile);
}

void EnemyProjectileTargetPlayerBehaviour::OnEnable() {
  SteppedComponent::OnEnable();
  _projectile->SetWorldPosition(_projectileStartPosition->WorldPosition());
  _projectile->Host().SetActive(true);
  if (_explosion) _explosion->Host().SetActive(false);
}

void EnemyProjectileTargetPlayerBehaviour::Step(float seconds) {
  constexpr float Near = 0.001f;
  const auto* game = FindService<Controller::Game>();
  // An inactive projectile has already exploded and stays idle until OnEnable puts it back at its
  // start.
  if (game == nullptr || game->Player() == nullptr || !_projectile->Host().IsActive()) return;
  // The target is read anew in each step, so the projectile follows a player who moves.
  const Vector3 target = game->Utils()->GetGlobalTransformPosition(game->Player()->LevelPosition());
  const Vector3 way = target - _projectile->WorldPosition();
  // The cap prevents overshooting: at speed 5, a step of 0.1 seconds covers 0.5 units, but with
  // 0.3 left it covers 0.3 and the projectile arrives.
  const float step = std::min(_projectileSpeed * seconds, way.Length());
  _projectile->SetWorldPosition(_projectile->WorldPosition() + way.Normalized() * step);
  if (Distance(_projectile->WorldPosition(), target) < Near) Explode();
}

void EnemyProjectileTargetPlayerBehaviour::Explode() {
  _projectile->Host().SetActive(false);
  if (_explosion) {
    _explosion->SetPosition(_projectile->Position());
    _explosion->Host().SetActive(true);
  }
  const auto* game = FindService<Controller::Game>();
  // Damage is taken as negative score; a damage of 0 or less leaves the score alone.
  if (_onHitDamage > 0) game->PlayerScore()->TryAddScore(-_onHitDamage);
}

}  // namespace Zemlo::ArithmeticRun
