#pragma once

#include <functional>

#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/model/StaticContracts.h"

namespace Zemlo::ArithmeticRun {

// A weapon that fires. Each weapon in the scene has its own.
struct WeaponProjectileSpawnTemplateData {
  const IStaticWeaponProjectile* WeaponProjectile = nullptr;
  Ref<SpaceTransform> SpawnProjectilePosition;
  std::function<void()> PlayCreateProjectileSound;
  float LastTimeGeneratedProjectile = 0;  // seconds since the last volley
};

// A projectile that flies.
struct WeaponProjectileInstanceData {
  // Draws the offset at which the projectile starts.
  explicit WeaponProjectileInstanceData(std::shared_ptr<const WeaponProjectileSpawnTemplateData> weapon);

  const std::shared_ptr<const WeaponProjectileSpawnTemplateData> WeaponTemplateData;
  const Vector3 SpreadOffset;
  bool IsMarkedForDestroy = false;
  float ProjectileLifeSpawn;  // seconds left
};

}  // namespace Zemlo::ArithmeticRun
