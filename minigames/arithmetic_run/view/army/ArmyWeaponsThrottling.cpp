/*
 * Switches the weapon slots of the army's units on or off by the limits of the player's weapon.
 * Apply goes through the whole army again whenever its size or the weapon changes. The army view
 * must be enabled before this component, since OnEnable subscribes to nothing while the size event
 * is null.
 */
#include "minigames/arithmetic_run/view/army/ArmyWeaponsThrottling.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/view/weapons/WeaponSlotBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArmyWeaponsThrottling, Component) {
  Field("_army", &ArmyWeaponsThrottling::_army);
}

void ArmyWeaponsThrottling::OnEnable() {
  auto* player = FindInGame(&Controller::Game::Player);
  auto* sizeChanged = _army->ChangedArmySizeEvent();
  if (player == nullptr || sizeChanged == nullptr) return;
  sizeChanged->Subscribe(this, &ArmyWeaponsThrottling::Apply);
  player->ChangedWeaponId().Subscribe(this, &ArmyWeaponsThrottling::Apply);
  Apply();
}

void ArmyWeaponsThrottling::OnDisable() {
  if (auto* player = FindInGame(&Controller::Game::Player)) {
    player->ChangedWeaponId().Unsubscribe(this, &ArmyWeaponsThrottling::Apply);
  }
  // The view may have been disabled first, and then its event is gone together with the
  // controller.
  if (auto* sizeChanged = _army ? _army->ChangedArmySizeEvent() : nullptr) {
    sizeChanged->Unsubscribe(this, &ArmyWeaponsThrottling::Apply);
  }
}

void ArmyWeaponsThrottling::Apply() {
  const auto* game = FindService<Controller::Game>();
  if (game == nullptr || game->Player() == nullptr || _army->Units() == nullptr) return;
  const IStaticWeapon* weapon = game->Data()->StaticData().Weapons().GetConfig(game->Player()->WeaponId());
  const std::int32_t everyX = weapon == nullptr ? 1 : weapon->ArmyWeaponsEveryXUnit();
  // Without a weapon the maximum of 0 leaves every slot off.
  const std::int32_t max = weapon == nullptr ? 0 : weapon->ArmyWeaponsMax();
  // Starting at everyX makes the first unit eligible. With everyX 3 and a maximum of 2, the first
  // and fourth units are armed, and the seventh is over the limit.
  std::int32_t index = everyX;
  std::int32_t armed = 0;
  _army->Units()->ForEach([&](ArmyUnit& unit, Vector3) {
    auto* slot = unit.Host().GetComponentInChildren<WeaponSlotBehaviour>(true);
    // A unit without a slot does not advance the index.
    if (slot == nullptr) return;
    // An everyX of 0 arms at most the first unit and avoids a division by zero. A maximum of -1
    // means no limit.
    const bool isEligible = everyX == 0 ? index == 0 : index % everyX == 0;
    const bool isArmed = isEligible && (max == -1 || armed < max);
    slot->Host().SetActive(isArmed);
    if (isArmed) ++armed;
    ++index;
  });
}

}  // namespace Zemlo::ArithmeticRun
