/*
 * Shows a weapon lying on the lane and passes its collisions to the pickup controller. Setup puts
 * a copy of the weapon's template into the slot. Each collision goes to the controller first,
 * after which Refresh takes state, mode and value from the data again.
 */
#include "minigames/arithmetic_run/view/obstacles/WeaponPickupBehaviour.h"

#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/ResourceManager.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/obstacles/WeaponPickupController.h"

namespace Zemlo::ArithmeticRun {

TYPE(WeaponPickupBehaviour, ObstacleView) {
  Field("_state", &WeaponPickupBehaviour::_state);
  Field("_mode", &WeaponPickupBehaviour::_mode);
  Field("_value", &WeaponPickupBehaviour::_value).Optional();
  Field("_weaponSlot", &WeaponPickupBehaviour::_weaponSlot);
  Field("_scoreChangeDuration", &WeaponPickupBehaviour::_scoreChangeDuration);
  Field("_collider", &WeaponPickupBehaviour::_collider);
  Handler("OnPlayerCollision", &WeaponPickupBehaviour::OnPlayerCollision);
  Handler("OnProjectileCollision", &WeaponPickupBehaviour::OnProjectileCollision);
}

void WeaponPickupBehaviour::SetupInternal(std::shared_ptr<IWeaponPickupData> data) {
  _data = std::move(data);
  const auto* pickups = FindInGame(&Controller::Game::WeaponPickup);
  const IStaticWeapon* weapon = pickups == nullptr ? nullptr : pickups->GetWeaponTemplate(*this);
  SceneObject* original = weapon == nullptr ? nullptr : weapon->WeaponTemplate();
  // Without a controller, a weapon or a template the slot gets no model, and the rest of the
  // pickup is still shown.
  if (original != nullptr) ResourceManager::Instantiate(*original, _weaponSlot.Get());
  Refresh();
}

void WeaponPickupBehaviour::Refresh() {
  _state.SetValue(_data->State());
  _mode.SetValue(_data->Parameters().WeaponPickupMode());
  if (_value) _value->SetText(std::to_string(_data->CurrentValue()));
}

void WeaponPickupBehaviour::OnPlayerCollision(const Ref<Engine::Collider>& /*collider*/) {
  auto* pickups = FindInGame(&Controller::Game::WeaponPickup);
  // A collision that arrives before SetupInternal has stored the data is dropped, because Refresh
  // reads _data unchecked.
  if (pickups == nullptr || _data == nullptr) return;
  pickups->ResolvePlayerCollision(*this, _scoreChangeDuration);
  Refresh();
}

void WeaponPickupBehaviour::OnProjectileCollision(const Ref<Engine::Collider>& collider) {
  auto* pickups = FindInGame(&Controller::Game::WeaponPickup);
  // The controller gets the dereferenced collider, so an empty one is dropped here. Player contact
  // doesn't use its collider at all.
  if (pickups == nullptr || _data == nullptr || !collider) return;
  pickups->ResolveProjectileCollision(*this, *collider);
  Refresh();
}

}  // namespace Zemlo::ArithmeticRun
