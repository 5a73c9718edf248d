/*
 * Changes the score by the operation of one gate side and lets projectiles alter the operations
 * beforehand. Both public ways to resolve a gate only determine the side and end in the private
 * overload, which applies the operation, reports it to analytics and raises an event on the hub. A
 * projectile hit puts a new operation into the gate, so whatever resolves the gate afterwards uses
 * the changed one.
 */
#include "minigames/arithmetic_run/controller/obstacles/ArithmeticGatesController.h"

#include <cmath>

#include "engine/base/Type.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/controller/analytics/AnalyticsController.h"
#include "minigames/arithmetic_run/model/Numbers.h"
#include "minigames/arithmetic_run/view/obstacles/ArithmeticGateBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArithmeticGatesController, ObstaclesControllerBase) {}

void ArithmeticGatesController::ResolveGate(const ArithmeticGateBehaviourBase& gateView, float animationDuration) {
  // An X of exactly 0.5 still counts as left.
  if (Data() != nullptr) ResolveGate(gateView, Data()->Player()->LevelPosition().X <= 0.5f, animationDuration);
}

void ArithmeticGatesController::ResolveGate(const ArithmeticGateBehaviourBase& gateView,
                                            const ArithmeticGateSideBehaviour& sideView, float animationDuration) {
  ResolveGate(gateView, sideView.GateSideIndex() == 0, animationDuration);
}

void ArithmeticGatesController::ResolveGate(const ArithmeticGateBehaviourBase& gateView, bool isLeft,
                                            float animationDuration) {
  const std::shared_ptr<ArithmeticGate> gate = GetData(gateView);
  // TryResolve refuses a gate that is already resolved, so touching both sides applies only one
  // operation.
  if (gate == nullptr || !gate->TryResolve(isLeft)) return;
  const std::shared_ptr<const IArithmeticGateOperation> operation = gate->Operations()[isLeft ? 0 : 1];
  // This comes before the analytics event, which thus carries the score after the operation.
  Apply(*operation, animationDuration);
  if (auto* analytics = Analytics())
    analytics->AddEvent(Controller::Analytics::ArithmeticGateAnalyticsEvent(*gate, Score().Score()));
  Services::Core()->EventsHub->Rise(std::make_shared<ArithmeticGateCollectedEvent>(operation));
}

void ArithmeticGatesController::Apply(const IArithmeticGateOperation& operation, float animationDuration) {
  switch (operation.OperationType()) {
    case ArithmeticGateOperationType::Addition:
      // Only an addition is cut to a whole number here; the other two pass their fraction on.
      Score().TryAddScore(Truncate(operation.Value()), animationDuration);
      break;
    case ArithmeticGateOperationType::Multiplication:
      Score().TryMultiplyScore(operation.Value(), animationDuration);
      break;
    case ArithmeticGateOperationType::Division:
      Score().TryDivideScore(operation.Value(), animationDuration);
      break;
    case ArithmeticGateOperationType::None:
      break;
  }
}

void ArithmeticGatesController::ResolveWeaponProjectile(const ArithmeticGateBehaviourBase& gateView,
                                                        const ArithmeticGateSideBehaviour& sideView,
                                                        WeaponProjectileBehaviour* projectile) {
  const std::shared_ptr<ArithmeticGate> gate = GetData(gateView);
  if (gate == nullptr || !CanHit(projectile)) return;
  const std::int32_t index = sideView.GateSideIndex();
  const std::shared_ptr<const IArithmeticGateOperation> before = gate->Operations()[static_cast<std::size_t>(index)];
  // The factor from the settings belongs to the type before the hit. With a factor of 0.5, a
  // damage of 4 and a multiplier of 1 the boost is 2.
  const float boost =
      Data()->Level()->ArithmeticGatesSettings().GetProjectileDamageMultiplier(before->OperationType()) *
      static_cast<float>(DamageOf(*projectile)) * before->ProjectileDamageMultiplier();
  ArithmeticGateOperationType type = before->OperationType();
  float value = before->Value();
  switch (type) {
    case ArithmeticGateOperationType::Addition:
    case ArithmeticGateOperationType::Multiplication:
      value += boost;
      break;
    case ArithmeticGateOperationType::Division:
      // A hit lowers the divisor: 3 with a boost of 1 becomes 2. Once it falls below zero the type
      // flips and the sign is dropped, so 1 with a boost of 3 gives -2 and thus a multiplication
      // by 2. Later hits then add to it.
      value -= boost;
      if (value < 0) type = ArithmeticGateOperationType::Multiplication;
      value = std::abs(value);
      break;
    case ArithmeticGateOperationType::None:
      break;
  }
  // The old operation is replaced rather than modified, because others may share it. Its
  // multiplier and score limits carry over, so the next hit is computed in the same way.
  gate->ChangeArithmeticOperation(index, std::make_shared<Gameplay::ArithmeticGateOperation>(
                                             value, type, before->ProjectileDamageMultiplier(),
                                             before->MinScoreForScale(), before->MaxScoreForScale()));
  DestroyProjectile(projectile);
}

}  // namespace Zemlo::ArithmeticRun
