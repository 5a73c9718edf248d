/*
 * Hands the player's current weapon to the weapon slots. Registering or removing a slot and
 * changing the weapon id all end in Setup, which works out anew what every present slot shows. The
 * controller offers itself as a scene service, through which slots can be registered.
 */
#include "minigames/arithmetic_run/controller/weapons/PlayerWeaponController.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/view/weapons/WeaponSlotBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(PlayerWeaponController, ArithmeticRunController) {}

void PlayerWeaponController::Init(Controller::Game& /*game*/) {
  _slots.clear();
  ServiceLocator& services = *Services::Core();
  if (!services.HasService<IPlayerWeaponController>()) services.AddSceneService<IPlayerWeaponController>(this);
  Data()->Player()->ChangedWeaponId().Subscribe(this, &PlayerWeaponController::Setup);
}

void PlayerWeaponController::OnDestroy() {
  ArithmeticRunController::OnDestroy();
  // Another instance may hold the service, since Init does not replace one, and that registration
  // must stay.
  if (FindService<IPlayerWeaponController>() == this) Services::Core()->RemoveService<IPlayerWeaponController>(this);
}

const IStaticWeapon* PlayerWeaponController::GetCurrentWeapon() const {
  // Data is null before there is a run, and then there is no weapon either.
  return Data() == nullptr ? nullptr : Root()->StaticData().Weapons().GetConfig(Data()->Player()->WeaponId());
}

void PlayerWeaponController::RegisterSlot(WeaponSlotBehaviour* slot) {
  if (slot == nullptr) return;
  if (std::ranges::find(_slots, slot, &Ref<WeaponSlotBehaviour>::Get) == _slots.end()) _slots.emplace_back(slot);
  // Sets up the other slots too, because the number of slots and the main slot decide who carries
  // the weapon.
  Setup();
}

void PlayerWeaponController::UnregisterSlot(WeaponSlotBehaviour* slot) {
  if (slot == nullptr) return;
  std::erase_if(_slots, [slot](const auto& known) { return known.Get() == slot; });
  Setup();
}

void PlayerWeaponController::Setup() {
  // Must come first: the search for the main slot below dereferences every entry.
  std::erase_if(_slots, [](const auto& slot) { return !slot; });
  const IStaticWeapon* weapon = GetCurrentWeapon();
  const IStaticWeaponProjectile* projectile =
      weapon == nullptr ? nullptr : Root()->StaticData().WeaponsProjectiles().GetConfig(weapon->WeaponProjectileId());
  const auto main = std::ranges::find_if(_slots, [](const auto& slot) { return slot->IsMainSlot(); });
  const WeaponSlotBehaviour* mainSlot = main == _slots.end() ? nullptr : main->Get();
  // A slot's Setup may register or remove slots, which would break a loop over the member itself.
  // For the same reason the entry is checked again before use.
  const std::vector<Ref<WeaponSlotBehaviour>> now = _slots;
  for (const Ref<WeaponSlotBehaviour>& slot : now) {
    if (!slot) continue;
    const bool isActive = weapon != nullptr && IsWeaponActive(*weapon, *slot, mainSlot);
    slot->Setup(isActive ? weapon : nullptr, isActive ? projectile : nullptr);
  }
}

bool PlayerWeaponController::IsWeaponActive(const IStaticWeapon& weapon, const WeaponSlotBehaviour& slot,
                                            const WeaponSlotBehaviour* mainSlot) const {
  // A lone slot takes the weapon whatever its kind. With a main slot M and others A and B, a
  // weapon that allows one instance goes to M, and any other goes to A and B but not M. Without a
  // main slot, the single instance goes to the first slot and other weapons go to all.
  if (_slots.size() == 1) return true;
  if (!weapon.OnlyOneInstance()) return &slot != mainSlot;
  return &slot == (mainSlot == nullptr ? _slots.front().Get() : mainSlot);
}

}  // namespace Zemlo::ArithmeticRun
