#pragma once

#include <vector>

#include "minigames/arithmetic_run/controller/obstacles/ObstaclesController.h"

namespace Zemlo::ArithmeticRun {

class CrowdBehaviour;
class CrowdCharacterBehaviour;

// Lets the characters of enemy crowds fight the army. A character that touches units kills them and is hurt as much.
class CrowdController : public ObstaclesController<CrowdData, ICrowdData, CrowdBehaviour> {
 public:
  void CreateCrowd(CrowdBehaviour& crowdView);
  void DestroyCrowd(const CrowdBehaviour& crowdView);

  void ResolvePlayerCollision(CrowdCharacterBehaviour& characterView);
  void ResolveWeaponProjectileHit(WeaponProjectileBehaviour* projectile, CrowdCharacterBehaviour& characterView);
  // Costs the player the character's health, in levels where that is so.
  void ResolveOnCharacterBehindPlayer(CrowdCharacterBehaviour& characterView);

  void Cleanup() override;

 private:
  struct Crowd {
    const CrowdBehaviour* View;  // only compared, never used
    std::vector<Ref<CrowdCharacterBehaviour>> Characters;
  };
  void ChangeCharacterState(CrowdCharacterBehaviour& characterView, std::int32_t damage);
  void RemoveInstance(const Ref<CrowdCharacterBehaviour>& characterView);

  std::vector<Crowd> _instances;
};

}  // namespace Zemlo::ArithmeticRun
