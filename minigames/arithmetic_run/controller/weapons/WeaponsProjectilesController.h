/*
 * Keeps the weapons that are firing and the projectiles that are in flight. Weapons come in
 * through IWeaponsProjectilesController and stay in _weapons until they are unregistered. Each
 * projectile in flight has an InstanceSet in _instances, which joins its data with references to
 * its views, and _pools lends out views that can be used again.
 */
#pragma once

#include <vector>

#include "framework/core/ICustomService.h"
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"
#include "minigames/arithmetic_run/controller/weapons/WeaponProjectileData.h"
#include "minigames/arithmetic_run/controller/weapons/WeaponsProjectilesPools.h"

namespace Zemlo::ArithmeticRun {

// Forward declarations are enough here, as this header uses the two classes only through pointers
// and Ref. Code that calls their members has to include their headers.
class WeaponProjectileAnimationBehaviour;
class WeaponProjectileBehaviour;

class IWeaponsProjectilesController : public ICustomService {
 public:
  // The weapon fires until it is unregistered.
  virtual void RegisterTemplate(std::shared_ptr<WeaponProjectileSpawnTemplateData> weapon) = 0;
  virtual void UnregisterTemplate(const std::shared_ptr<WeaponProjectileSpawnTemplateData>& weapon) = 0;
};

// Fires the weapons while the level runs, and removes projectiles that have hit something or flown for too long.
class WeaponsProjectilesController : public ArithmeticRunController, public IWeaponsProjectilesController {
 public:
  void RegisterTemplate(std::shared_ptr<WeaponProjectileSpawnTemplateData> weapon) override;
  void UnregisterTemplate(const std::shared_ptr<WeaponProjectileSpawnTemplateData>& weapon) override;

  // Does nothing if the projectile has already been destroyed.
  void DestroyProjectile(WeaponProjectileBehaviour* projectile, bool playDestroyAnimation = true);
  void Cleanup() override;

 protected:
  void Init(Controller::Game& game) override;
  void StepLevel(float seconds) override;
  int StepOrder() const override { return static_cast<int>(RunStepOrder::Projectiles); }
  void OnDestroy() override;

 private:
  // Lets the TYPE registration reach the private fields.
  friend struct WeaponsProjectilesControllerType;

  // A projectile and its effects.
  struct InstanceSet {
    std::shared_ptr<WeaponProjectileInstanceData> Data;
    Ref<WeaponProjectileBehaviour> ProjectileInstance;
    Ref<WeaponProjectileAnimationBehaviour> CreateAnimationInstance;
    Ref<WeaponProjectileAnimationBehaviour> DestroyAnimationInstance;

    // Follows Data and two more pointers without a check, so the whole chain must be set before
    // the first call.
    const IStaticWeaponProjectile& Config() const { return *Data->WeaponTemplateData->WeaponProjectile; }
  };
  using InstanceSetPtr = std::shared_ptr<InstanceSet>;

  void CreateProjectileFromTemplate(const std::shared_ptr<WeaponProjectileSpawnTemplateData>& weapon, float seconds);
  // The set comes by reference, which does not keep it alive. Code that goes on after the promise
  // needs its own InstanceSetPtr.
  Promise<> PlayCreateAnimation(InstanceSet& set);
  void CreateProjectile(InstanceSet& set);
  void CheckLifespan(float seconds);
  Promise<> PlayDestroyAnimation(InstanceSet& set);
  void ReturnViews(InstanceSet& set);
  Ref<WeaponProjectileAnimationBehaviour> GetAnimation(const SceneObject* original);

  Ref<SceneObject> _projectilesContainer;
  Ref<SceneObject> _projectilesPoolsContainer;
  std::uint32_t _poolSizePerElement = 5;
  std::vector<std::shared_ptr<WeaponProjectileSpawnTemplateData>> _weapons;
  // New sets must go to the back to keep this order. Holding pointers means that a set keeps its
  // address when the vector grows or loses an element.
  std::vector<InstanceSetPtr> _instances;  // live ones, the oldest first
  WeaponsProjectilesPools _pools;
};

}  // namespace Zemlo::ArithmeticRun
