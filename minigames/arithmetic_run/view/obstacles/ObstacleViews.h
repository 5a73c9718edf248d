/*
 * Declares two obstacle views without state of their own: each passes its collisions on to a
 * controller, with itself as the argument.
 */
#pragma once

#include "minigames/arithmetic_run/view/obstacles/ObstacleBehaviour.h"

namespace Engine {
class Collider;
}

namespace Zemlo::ArithmeticRun {

class BonusBarObstacleBehaviour : public ObstacleBehaviour<IObstacleData> {
 public:
  Engine::Collider* Collider() const;
  void ResolveCollision();

 protected:
  void SetupInternal(std::shared_ptr<IObstacleData> data) override;

 private:
  friend struct BonusBarObstacleBehaviourType;
};

// Ground that hurts and slows the army.
class DamageOverTimeFieldBehaviour : public ObstacleBehaviour<IDamageOverTimeFieldData> {
 public:
  void StartEncounter();
  void FinishEncounter();

 protected:
  void SetupInternal(std::shared_ptr<IDamageOverTimeFieldData> /*data*/) override {}
  // Calls FinishEncounter before the base class does its own part.
  void OnDisable() override;

 private:
  friend struct DamageOverTimeFieldBehaviourType;
};

}  // namespace Zemlo::ArithmeticRun
