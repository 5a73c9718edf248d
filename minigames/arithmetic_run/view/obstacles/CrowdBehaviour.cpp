/*
 * Passes the events of a crowd and its single characters to the crowd controller and shows the
 * characters' health. The crowd view reports its creation and destruction; the characters report
 * projectile hits, contact with the player and being behind the player. After a hit or a contact
 * the health is read back from the character's data, so the controller has to change that data
 * before it returns if the change is to show at once.
 */
#include "minigames/arithmetic_run/view/obstacles/CrowdBehaviour.h"

#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/obstacles/CrowdController.h"
#include "minigames/arithmetic_run/view/effects/PlayAnimation.h"
#include "minigames/arithmetic_run/view/weapons/WeaponProjectileBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(CrowdBehaviour, ObstacleView) {
  Field("_crowdCharacterPrefab", &CrowdBehaviour::_crowdCharacterPrefab);
}
TYPE(CrowdCharacterBehaviour, Component) {
  Field("_deathAnimation", &CrowdCharacterBehaviour::_deathAnimation).Optional();
  Field("_collider", &CrowdCharacterBehaviour::_collider);
  Field("_hideHealthBarWhenFull", &CrowdCharacterBehaviour::_hideHealthBarWhenFull);
  Field("_hideHealthBarOnDeathAnimation", &CrowdCharacterBehaviour::_hideHealthBarOnDeathAnimation);
  Field("_healthCounter", &CrowdCharacterBehaviour::_healthCounter).Optional();
  Field("_healthBar", &CrowdCharacterBehaviour::_healthBar).Optional();
  Handler("OnWeaponProjectileHit", &CrowdCharacterBehaviour::OnWeaponProjectileHit);
  Handler("OnPlayerCollision", &CrowdCharacterBehaviour::OnPlayerCollision);
  Handler("OnCharacterBehindPlayer", &CrowdCharacterBehaviour::OnCharacterBehindPlayer);
}

void CrowdBehaviour::SetupInternal(std::shared_ptr<ICrowdData> /*data*/) {
  if (auto* crowds = FindInGame(&Controller::Game::Crowd)) crowds->CreateCrowd(*this);
}

void CrowdBehaviour::OnDestroy() {
  if (auto* crowds = FindInGame(&Controller::Game::Crowd)) crowds->DestroyCrowd(*this);
}

void CrowdCharacterBehaviour::Setup(CrowdBehaviour& crowd, std::shared_ptr<ICrowdCharacterData> data) {
  _crowd = &crowd;
  _data = std::move(data);
  // Taken once as the full value. UpdateHealth measures against it, so it must be set before the
  // call below.
  _initialHealth = _data->CrowdCharacterHealth();
  UpdateHealth();
}

void CrowdCharacterBehaviour::UpdateHealth() {
  const std::int32_t health = _data->CrowdCharacterHealth();
  // Death is decided first: a dead character ignores _hideHealthBarWhenFull. For a living one with
  // that flag set, health 3 of 3 hides the display and 2 of 3 shows it.
  const bool isShown =
      _data->IsDead() ? !_hideHealthBarOnDeathAnimation : !_hideHealthBarWhenFull || health != _initialHealth;
  if (_healthBar) {
    _healthBar->Host().SetActive(isShown);
    // The casts keep the fraction, 2 of 3 giving about 0.67. An initial health of zero or below
    // gives 0 instead of a division by zero.
    _healthBar->SetValue(_initialHealth > 0 ? static_cast<float>(health) / static_cast<float>(_initialHealth) : 0);
  }
  if (_healthCounter) {
    _healthCounter->Host().SetActive(isShown);
    _healthCounter->SetScore(health);
  }
}

void CrowdCharacterBehaviour::OnWeaponProjectileHit(const Ref<Engine::Collider>& collider) {
  auto* projectile = collider ? collider->Host().GetComponent<WeaponProjectileBehaviour>() : nullptr;
  auto* crowds = FindInGame(&Controller::Game::Crowd);
  // _crowd is set together with _data in Setup, so this check also covers the access to _data in
  // UpdateHealth.
  if (projectile == nullptr || crowds == nullptr || !_crowd) return;
  crowds->ResolveWeaponProjectileHit(projectile, *this);
  UpdateHealth();
}

void CrowdCharacterBehaviour::OnPlayerCollision() {
  auto* crowds = FindInGame(&Controller::Game::Crowd);
  if (crowds == nullptr || !_crowd) return;
  crowds->ResolvePlayerCollision(*this);
  UpdateHealth();
}

void CrowdCharacterBehaviour::OnCharacterBehindPlayer() {
  auto* crowds = FindInGame(&Controller::Game::Crowd);
  if (crowds != nullptr && _data != nullptr) crowds->ResolveOnCharacterBehindPlayer(*this);
}

Promise<> CrowdCharacterBehaviour::PlayDeathAnimation() {
  // Switched off before the animation, so that the dying character is not touched again while it
  // plays.
  if (_collider) _collider->SetEnabled(false);
  if (!_deathAnimation) return Promise<>::Resolved();
  // Applies _hideHealthBarOnDeathAnimation, provided the data already says that the character is
  // dead.
  UpdateHealth();
  return _deathAnimation->Play();
}

}  // namespace Zemlo::ArithmeticRun
