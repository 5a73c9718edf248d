#pragma once

#include "engine/scene/Event.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "minigames/arithmetic_run/controller/weapons/WeaponProjectileData.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Zemlo::ArithmeticRun {

class SoundWrapperBase;

// A weapon that fires while the level runs. Without Setup it is only shown.
class WeaponBehaviour : public Component {
 public:
  void Setup(const IStaticWeaponProjectile& projectile);

  Event<> Fired;

 protected:
  void Awake() override;
  void OnDisable() override;

 private:
  friend struct WeaponBehaviourType;

  void OnLevelStateChanged(ILevelStateData& state);
  void OnFired();
  void Unregister();

  Ref<SpaceTransform> _projectileSpawnPosition;
  Ref<MultiSwitch> _active;  // 0: idle, 1: firing
  Ref<SoundWrapperBase> _createProjectilesSound;
  std::shared_ptr<WeaponProjectileSpawnTemplateData> _weapon;
};

// A place for the player's weapon, on a unit or on the army.
class WeaponSlotBehaviour : public Component {
 public:
  bool IsMainSlot() const { return _isMainSlot; }  // for weapons of which there is only one
  // Either may be null, which empties the slot.
  void Setup(const IStaticWeapon* weapon, const IStaticWeaponProjectile* projectile);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct WeaponSlotBehaviourType;

  Sequence Register();
  void Clear();

  Ref<SceneObject> _spawnPosition;
  Ref<SceneObject> _pickupAnimationRoot;
  Ref<SceneObject> _pickupAnimationHolder;  // shows the weapon once more
  bool _isMainSlot = false;

  Ref<SceneObject> _weaponInstance;
  Ref<SceneObject> _pickupAnimationInstance;
  const IStaticWeapon* _weapon = nullptr;
  const IStaticWeaponProjectile* _projectile = nullptr;
};

}  // namespace Zemlo::ArithmeticRun
