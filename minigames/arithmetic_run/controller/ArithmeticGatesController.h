#pragma once

#include <memory>

#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"
#include "minigames/arithmetic_run/controller/ObstaclesSpawner.h"

namespace Zemlo::ArithmeticRun {

class ArithmeticGateBehaviourBase;
class ArithmeticGateSideBehaviour;

// Applies the operation of the side through which the army runs.
class ArithmeticGatesController : public ArithmeticRunController {
 public:
  // Takes the side on which the player is. Each gate counts once.
  void ResolveGate(const ArithmeticGateBehaviourBase& gateView, float animationDuration);
  // Takes the side that the player touched.
  void ResolveGate(const ArithmeticGateBehaviourBase& gateView, const ArithmeticGateSideBehaviour& sideView,
                   float animationDuration);

 protected:
  void Init(Controller::Game& game) override;

 private:
  friend struct ArithmeticGatesControllerType;
  using Spawner = ObstaclesSpawner<ArithmeticGate, IArithmeticGateData, ArithmeticGateBehaviourBase>;

  void ResolveGate(const ArithmeticGateBehaviourBase& gateView, bool isLeft, float animationDuration);
  void Apply(const IArithmeticGateOperation& operation, float animationDuration);

  Ref<SceneObject> _spawnRoot;
  Ref<Controller::Game> _game;
  std::shared_ptr<Spawner> _obstaclesSpawner;
};

}  // namespace Zemlo::ArithmeticRun
