#pragma once

#include "minigames/arithmetic_run/controller/obstacles/ObstaclesController.h"

namespace Zemlo::ArithmeticRun {

class ArithmeticGateBehaviourBase;
class ArithmeticGateSideBehaviour;

// Applies the operation of the side through which the army runs. Projectiles improve the side that they hit.
class ArithmeticGatesController
    : public ObstaclesController<ArithmeticGate, IArithmeticGateData, ArithmeticGateBehaviourBase> {
 public:
  // Takes the side on which the player is. Each gate counts once.
  void ResolveGate(const ArithmeticGateBehaviourBase& gateView, float animationDuration);
  // Takes the side that the player touched.
  void ResolveGate(const ArithmeticGateBehaviourBase& gateView, const ArithmeticGateSideBehaviour& sideView,
                   float animationDuration);
  void ResolveWeaponProjectile(const ArithmeticGateBehaviourBase& gateView, const ArithmeticGateSideBehaviour& sideView,
                               WeaponProjectileBehaviour* projectile);

 private:
  void ResolveGate(const ArithmeticGateBehaviourBase& gateView, bool isLeft, float animationDuration);
  void Apply(const IArithmeticGateOperation& operation, float animationDuration);
};

}  // namespace Zemlo::ArithmeticRun
