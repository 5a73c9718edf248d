/*
 * Turns contact with a gate into a change of the player's score. The public ResolveGate overloads
 * work out which side was taken; the private one finds the gate's data, resolves it, applies the
 * operation of that side and publishes it. Init must come first, as it supplies the game and the
 * spawner that maps views to data.
 */
#include "minigames/arithmetic_run/controller/ArithmeticGatesController.h"

#include "engine/base/Type.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/model/Numbers.h"
#include "minigames/arithmetic_run/view/ArithmeticGateBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArithmeticGatesController, ArithmeticRunController) {
  Field("_spawnRoot", &ArithmeticGatesController::_spawnRoot);
}

void ArithmeticGatesController::Init(Controller::Game& game) {
  _game = &game;
  // The spawner is created once and kept for later levels, each of which only initializes it
  // again.
  if (_obstaclesSpawner == nullptr) {
    _obstaclesSpawner = std::make_shared<Spawner>(Root(), _spawnRoot.Get(), game.ObstaclesPosition());
  }
  _obstaclesSpawner->Init(*game.Level());
}

void ArithmeticGatesController::ResolveGate(const ArithmeticGateBehaviourBase& gateView, float animationDuration) {
  // The middle belongs to the left side: an X of 0.5 is left, 0.51 is right.
  if (Data() != nullptr) ResolveGate(gateView, Data()->Player()->LevelPosition().X <= 0.5f, animationDuration);
}

void ArithmeticGatesController::ResolveGate(const ArithmeticGateBehaviourBase& gateView,
                                            const ArithmeticGateSideBehaviour& sideView, float animationDuration) {
  ResolveGate(gateView, sideView.GateSideIndex() == 0, animationDuration);
}

void ArithmeticGatesController::ResolveGate(const ArithmeticGateBehaviourBase& gateView, bool isLeft,
                                            float animationDuration) {
  const std::shared_ptr<ArithmeticGate> gate = _obstaclesSpawner ? _obstaclesSpawner->GetData(&gateView) : nullptr;
  // A gate can be reported more than once, by either overload. A repeated report ends here, before
  // the score is touched.
  if (gate == nullptr || !gate->TryResolve(isLeft)) return;
  // Index 0 is the left side, the same numbering as GateSideIndex.
  const std::shared_ptr<const IArithmeticGateOperation> operation = gate->Operations()[isLeft ? 0 : 1];
  Apply(*operation, animationDuration);
  Services::Core()->EventsHub->Rise(std::make_shared<ArithmeticGateCollectedEvent>(operation));
}

void ArithmeticGatesController::Apply(const IArithmeticGateOperation& operation, float animationDuration) {
  PlayerScoreController& score = *_game->PlayerScore();
  switch (operation.OperationType()) {
    case ArithmeticGateOperationType::Addition:
      // Only the addition is truncated, to add a whole number of points. Factors and divisors are
      // passed on with their fraction.
      score.TryAddScore(Truncate(operation.Value()), animationDuration);
      break;
    case ArithmeticGateOperationType::Multiplication:
      score.TryMultiplyScore(operation.Value(), animationDuration);
      break;
    case ArithmeticGateOperationType::Division:
      score.TryDivideScore(operation.Value(), animationDuration);
      break;
    case ArithmeticGateOperationType::None:
      break;
  }
}

}  // namespace Zemlo::ArithmeticRun
