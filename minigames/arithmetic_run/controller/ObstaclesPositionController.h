#pragma once

#include <map>
#include <vector>

#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"

namespace Zemlo::ArithmeticRun {

class ISpawnedObstaclesProvider {
 public:
  // The instance ids of the obstacles that have a view.
  virtual const std::vector<std::int32_t>& SpawnedObstacles() const = 0;

 protected:
  ~ISpawnedObstaclesProvider() = default;
};

// Moves the obstacles that have a movement.
class ObstaclesPositionController : public ArithmeticRunController, public ISpawnedObstaclesProvider {
 public:
  // Called when the view of an obstacle is created and destroyed.
  void AddObstacle(std::int32_t instanceId);
  void RemoveObstacle(std::int32_t instanceId);

  IWeakObservable<>* GetPositionUpdatedEvent(std::int32_t instanceId);  // null if the obstacle does not move
  Vector2 GetPosition(std::int32_t instanceId) const;                   // zero if the level has no such obstacle
  const std::vector<std::int32_t>& SpawnedObstacles() const override { return _spawnedObstacles; }

 protected:
  void Init(Controller::Game& game) override { _game = &game; }
  void StepLevel(float seconds) override;
  int StepOrder() const override { return static_cast<int>(RunStepOrder::Obstacles); }

 private:
  friend struct ObstaclesPositionControllerType;

  struct ObstacleData {
    std::shared_ptr<Obstacle> Instance;
    WeakEvent<> UpdateEvent;
  };
  bool IsMovingNow(const Obstacle& obstacle) const;
  void Move(ObstacleData& data, float seconds) const;

  float _forwardTriggerDistance = 35;  // how far ahead of the player camera-bound obstacles begin to move
  float _deactivationDistance = 5;     // how far behind the player they stop
  std::vector<std::int32_t> _spawnedObstacles;
  std::vector<std::int32_t> _movingObstacles;
  std::map<std::int32_t, std::shared_ptr<ObstacleData>> _movingData;
  Ref<Controller::Game> _game;
};

}  // namespace Zemlo::ArithmeticRun
