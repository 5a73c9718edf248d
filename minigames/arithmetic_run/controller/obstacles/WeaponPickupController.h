#pragma once

#include "minigames/arithmetic_run/controller/obstacles/ObstaclesController.h"

namespace Engine {
class Collider;
}

namespace Zemlo::ArithmeticRun {

class WeaponPickupBehaviour;

// Gives the player weapons that lie on the lane. Some must be shot free or cost units.
class WeaponPickupController : public ObstaclesController<WeaponPickup, IWeaponPickupData, WeaponPickupBehaviour> {
 public:
  void ResolvePlayerCollision(const WeaponPickupBehaviour& pickupView, float animationDuration);
  void ResolveProjectileCollision(const WeaponPickupBehaviour& pickupView, const Collider& collider);
  // Returns null if there is no such weapon.
  const IStaticWeapon* GetWeaponTemplate(const WeaponPickupBehaviour& pickupView) const;

 private:
  void ChangeWeapon(std::int32_t weaponId);
};

}  // namespace Zemlo::ArithmeticRun
