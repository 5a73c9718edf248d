#pragma once

#include "minigames/arithmetic_run/controller/obstacles/ObstaclesController.h"

namespace Zemlo::ArithmeticRun {

class BonusBarObstacleBehaviour;

// Lets the player choose a bonus of a bar. A host that uses bonus bars implements it.
class BonusBarResolver : public Component {
 public:
  // Returns the index of the chosen bonus.
  virtual Promise<std::int32_t> Resolve(std::shared_ptr<const IBonusBarData> bar) = 0;
  // Takes the bonus that the bar shows now. Returns false if no bar waits for a choice.
  virtual bool TryChooseNow() = 0;
};

// Stops the player at a bonus bar until a bonus is chosen.
class BonusBarsController : public ObstaclesController<BonusBarObstacle, IObstacleData, BonusBarObstacleBehaviour> {
 public:
  void ResolveCollision(const BonusBarObstacleBehaviour& barView);
  bool TryChooseNow() { return _bonusBarResolver && _bonusBarResolver->TryChooseNow(); }

 private:
  friend struct BonusBarsControllerType;

  void Collect(BonusBarObstacle& bar, std::int32_t index);

  Ref<BonusBarResolver> _bonusBarResolver;
};

}  // namespace Zemlo::ArithmeticRun
