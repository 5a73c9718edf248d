/*
 * Puts the player's weapon into a slot and keeps it firing while the level runs. A slot registers
 * with the player weapon controller once that exists, and its Setup creates the weapon from its
 * template and passes the projectile on to WeaponBehaviour. That in turn registers a spawn
 * template with the projectiles controller and switches between idle and firing as the level state
 * changes. Disabling either component withdraws its registration.
 */
#include "minigames/arithmetic_run/view/weapons/WeaponSlotBehaviour.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/ResourceManager.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelStateController.h"
#include "minigames/arithmetic_run/controller/weapons/PlayerWeaponController.h"
#include "minigames/arithmetic_run/controller/weapons/WeaponsProjectilesController.h"
#include "minigames/arithmetic_run/view/effects/SoundWrappers.h"

namespace Zemlo::ArithmeticRun {

TYPE(WeaponBehaviour, Component) {
  Field("_projectileSpawnPosition", &WeaponBehaviour::_projectileSpawnPosition);
  Field("_active", &WeaponBehaviour::_active).Optional();
  Field("_createProjectilesSound", &WeaponBehaviour::_createProjectilesSound).Optional();
  Event("onFired", &WeaponBehaviour::Fired);
}
TYPE(WeaponSlotBehaviour, Component) {
  Field("_spawnPosition", &WeaponSlotBehaviour::_spawnPosition);
  Field("_pickupAnimationRoot", &WeaponSlotBehaviour::_pickupAnimationRoot).Optional();
  Field("_pickupAnimationHolder", &WeaponSlotBehaviour::_pickupAnimationHolder).Optional();
  Field("_isMainSlot", &WeaponSlotBehaviour::_isMainSlot);
}

void WeaponBehaviour::Awake() {
  SetStateSafe(_active, 0);
}

void WeaponBehaviour::Setup(const IStaticWeaponProjectile& projectile) {
  SetStateSafe(_active, 0);
  auto* projectiles = FindService<IWeaponsProjectilesController>();
  if (projectiles == nullptr) return;
  // The former template must go before _weapon is overwritten, since Unregister finds it only
  // through that pointer.
  Unregister();
  _weapon = std::make_shared<WeaponProjectileSpawnTemplateData>();
  _weapon->WeaponProjectile = &projectile;
  _weapon->SpawnProjectilePosition = _projectileSpawnPosition;
  // The template is shared and may outlive this component, so the callback checks its reference
  // before each use.
  _weapon->PlayCreateProjectileSound = [self = Ref(this)] {
    if (self) self->OnFired();
  };
  projectiles->RegisterTemplate(_weapon);
  const auto* game = FindService<Controller::Game>();
  if (game == nullptr || game->LevelState()->LevelStateData() == nullptr) return;
  game->LevelState()->GameStateChangedEvent().Subscribe(this, &WeaponBehaviour::OnLevelStateChanged);
  // The subscription reports later changes, so the current state is read once here; a weapon set
  // up in the middle of a level starts firing at once.
  const ILevelStateData& state = *game->LevelState()->LevelStateData();
  SetStateSafe(_active, state.IsStarted() && !state.IsFinished());
}

void WeaponBehaviour::OnLevelStateChanged(ILevelStateData& state) {
  // Finished is tested first, so a state that is both started and finished gives 0, just as in
  // Setup.
  if (state.IsFinished()) {
    SetStateSafe(_active, 0);
  } else if (state.IsStarted()) {
    SetStateSafe(_active, 1);
  }
}

void WeaponBehaviour::OnFired() {
  if (_createProjectilesSound) _createProjectilesSound->PlaySound();
  Fired.Invoke();
}

void WeaponBehaviour::Unregister() {
  if (_weapon == nullptr) return;
  if (auto* projectiles = FindService<IWeaponsProjectilesController>()) projectiles->UnregisterTemplate(_weapon);
  _weapon = nullptr;
}

void WeaponBehaviour::OnDisable() {
  SetStateSafe(_active, 0);
  Unregister();
}

void WeaponSlotBehaviour::OnEnable() {
  StartSequence(Register());
}

Sequence WeaponSlotBehaviour::Register() {
  // The controller may not exist yet when the slot is enabled, so registration waits for it.
  co_await Until([] { return FindService<IPlayerWeaponController>() != nullptr; });
  FindService<IPlayerWeaponController>()->RegisterSlot(this);
}

void WeaponSlotBehaviour::OnDisable() {
  if (auto* weapons = FindService<IPlayerWeaponController>()) weapons->UnregisterSlot(this);
  Clear();
}

void WeaponSlotBehaviour::Clear() {
  // Goes through the addresses of the members, so that the reset at the end of each pass reaches
  // the members themselves.
  for (Ref<SceneObject>* instance : {&_weaponInstance, &_pickupAnimationInstance}) {
    if (*instance) {
      (*instance)->SetActive(false);  // destruction waits for the end of the frame
      ResourceManager::Destroy(**instance);
    }
    *instance = nullptr;
  }
  // Forgetting the pair lets a later Setup with the same weapon build it again instead of
  // returning early.
  _weapon = nullptr;
  _projectile = nullptr;
}

void WeaponSlotBehaviour::Setup(const IStaticWeapon* weapon, const IStaticWeaponProjectile* projectile) {
  // Repeating the same pair keeps the present instance and its registration.
  if (weapon == _weapon && projectile == _projectile) return;
  Clear();
  SceneObject* original = weapon == nullptr ? nullptr : weapon->WeaponTemplate();
  // The slot is already empty here, and the pair is not stored, so the same call can succeed once
  // the slot is active.
  if (original == nullptr || projectile == nullptr || !Host().IsActiveInHierarchy()) return;
  _weaponInstance = &ResourceManager::Instantiate(*original, _spawnPosition.Get());
  if (auto* view = _weaponInstance->GetComponent<WeaponBehaviour>()) view->Setup(*projectile);
  if (_pickupAnimationHolder) {
    // This copy gets no Setup, so it registers no template and is only for show.
    _pickupAnimationInstance = &ResourceManager::Instantiate(*original, _pickupAnimationHolder.Get());
    if (_pickupAnimationRoot) _pickupAnimationRoot->SetActive(true);
  }
  _weapon = weapon;
  _projectile = projectile;
}

}  // namespace Zemlo::ArithmeticRun
