/*
 * Applies the rules for taking a weapon from the lane, by touch or by shooting. The pickup's mode
 * decides whether touching it costs units, whether touching it gives the weapon and whether shots
 * count. Both paths must win the pickup's change to resolved before they act on it, and both hand
 * over the weapon by setting the player's weapon id.
 */
#include "minigames/arithmetic_run/controller/obstacles/WeaponPickupController.h"

#include <cstdlib>

#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/view/army/PlayerArmyView.h"
#include "minigames/arithmetic_run/view/obstacles/WeaponPickupBehaviour.h"
#include "minigames/arithmetic_run/view/weapons/WeaponProjectileBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(WeaponPickupController, ObstaclesControllerBase) {}

void WeaponPickupController::ResolvePlayerCollision(const WeaponPickupBehaviour& pickupView, float animationDuration) {
  const std::shared_ptr<WeaponPickup> pickup = GetData(pickupView);
  // Several units may touch the pickup, but only the first call gets past this state change.
  if (pickup == nullptr || !pickup->TryResolveState()) return;
  const WeaponPickupMode mode = pickup->Parameters().WeaponPickupMode();
  if (mode != WeaponPickupMode::CollectByCollision) {
    IPlayerArmyView* army = PlayerArmy();
    // Without an army the cost is the size of the current value. With one, 3 units in contact and
    // a unit threshold of 5 cost 15.
    const std::int32_t cost =
        army == nullptr ? std::abs(pickup->CurrentValue())
                        : army->GetCollisionsCount(*pickupView.Collider(), true) * army->ArmySpawnUnitThreshold();
    Score().TryAddScore(-cost, animationDuration);
  }
  // In DestroyToCollect mode running into the pickup costs units and forfeits the weapon, since
  // the pickup is now resolved.
  if (mode != WeaponPickupMode::DestroyToCollect) ChangeWeapon(pickup->Parameters().WeaponId());
}

void WeaponPickupController::ResolveProjectileCollision(const WeaponPickupBehaviour& pickupView,
                                                        const Collider& collider) {
  const std::shared_ptr<WeaponPickup> pickup = GetData(pickupView);
  auto* projectile = collider.Host().GetComponent<WeaponProjectileBehaviour>();
  if (pickup == nullptr || pickup->State() == WeaponPickupState::Resolved || !CanHit(projectile)) return;
  // A pickup that is collected by collision has nothing to shoot down, but it still stops the
  // projectile.
  if (pickup->Parameters().WeaponPickupMode() != WeaponPickupMode::CollectByCollision) {
    pickup->DecreaseValue(DamageOf(*projectile));
    if (pickup->CurrentValue() < 1 && pickup->TryResolveState()) ChangeWeapon(pickup->Parameters().WeaponId());
  }
  DestroyProjectile(projectile);
}

const IStaticWeapon* WeaponPickupController::GetWeaponTemplate(const WeaponPickupBehaviour& pickupView) const {
  const std::shared_ptr<WeaponPickup> pickup = GetData(pickupView);
  return pickup == nullptr ? nullptr : Root()->StaticData().Weapons().GetConfig(pickup->Parameters().WeaponId());
}

void WeaponPickupController::ChangeWeapon(std::int32_t weaponId) {
  Data()->Player()->SetWeaponId(weaponId);
}

}  // namespace Zemlo::ArithmeticRun
