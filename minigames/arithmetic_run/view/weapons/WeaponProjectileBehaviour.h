#pragma once

#include "engine/space/SpaceBody.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "minigames/arithmetic_run/controller/weapons/WeaponProjectileData.h"

namespace Engine {
class Collider;
class ParticleEffect;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

// A projectile that flies along the lane.
class WeaponProjectileBehaviour : public Component {
 public:
  // Places it at the muzzle of its weapon and lets it fly.
  void Setup(std::shared_ptr<const WeaponProjectileInstanceData> data);
  void Stop();

  bool IsMarkedForDestroy() const { return _data == nullptr || _data->IsMarkedForDestroy; }
  std::int32_t ProjectileDamage() const {
    return _data == nullptr ? 0 : _data->WeaponTemplateData->WeaponProjectile->ProjectileDamage();
  }

 private:
  friend struct WeaponProjectileBehaviourType;

  Ref<SpaceBody> _rigidbody;
  std::shared_ptr<const WeaponProjectileInstanceData> _data;
};

// A muzzle flash or the splash of a hit. Its duration is counted in steps, because a projectile may wait for it.
class WeaponProjectileAnimationBehaviour : public SteppedComponent {
 public:
  // Follows the muzzle. The promise resolves at once or, if `isAwaited`, at the end.
  Promise<> Setup(bool isAwaited, Vector3 spreadOffset, Ref<SpaceTransform> start);
  // Stays at a place.
  Promise<> Setup(bool isAwaited, Vector3 position);

 protected:
  void Step(float seconds) override;
  void OnDisable() override;

 private:
  friend struct WeaponProjectileAnimationBehaviourType;

  void Place();
  Promise<> Play(bool isAwaited);
  bool IsFinished() const;
  void Finish();

  Ref<MultiSwitch> _enable;       // 1 while it plays
  Ref<ParticleEffect> _particle;  // it ends with the effect, or else after _animationTime
  float _animationTime = 0;
  Ref<SpaceTransform> _start;
  Vector3 _spreadOffset;
  float _time = 0;
  Promise<> _played = Promise<>::Resolved();
};

// Removes the projectiles that touch it.
class ProjectilesDestroyerBehaviour : public Component {
 public:
  void OnProjectileCollision(const Ref<Collider>& collider);

 private:
  friend struct ProjectilesDestroyerBehaviourType;
};

// An enemy's projectile, which always finds the player.
class EnemyProjectileTargetPlayerBehaviour : public SteppedComponent {
 protected:
  void OnEnable() override;
  void Step(float seconds) override;

 private:
  friend struct EnemyProjectileTargetPlayerBehaviourType;

  void Explode();

  Ref<SpaceTransform> _projectile;
  Ref<SpaceTransform> _projectileStartPosition;
  Ref<SpaceTransform> _explosion;
  float _projectileSpeed = 5;  // units per second
  std::int32_t _onHitDamage = 1;
};

}  // namespace Zemlo::ArithmeticRun
