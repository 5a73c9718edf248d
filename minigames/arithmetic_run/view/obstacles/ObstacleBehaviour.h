#pragma once

#include "engine/space/SpaceWorld.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Zemlo::ArithmeticRun {

class LevelController;
class ObstaclesPositionController;

// Keeps the view of an obstacle where the obstacle is.
class ObstacleView : public SteppedComponent {
 protected:
  void Step(float /*seconds*/) override {}
  void SetupPlace(std::int32_t instanceId);
  static void FillLevelWidth(SpaceTransform& transform);

 private:
  void Place();

  std::int32_t _instanceId = 0;
  Ref<ObstaclesPositionController> _positions;
  Ref<LevelController> _level;
};

// Base class of the views of obstacles. T is the interface of the obstacle's data.
template <class T>
class ObstacleBehaviour : public ObstacleView {
 public:
  // Called once, when the view has been created.
  void Setup(std::shared_ptr<T> data) {
    SetupPlace(data->InstanceId());
    SetupInternal(std::move(data));
  }

 protected:
  virtual void SetupInternal(std::shared_ptr<T> data) = 0;
};

}  // namespace Zemlo::ArithmeticRun
