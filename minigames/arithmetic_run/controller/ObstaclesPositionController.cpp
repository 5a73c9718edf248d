/*
 * Keeps the ids of obstacles that have a view and moves those with a movement while the level is
 * running. AddObstacle and RemoveObstacle keep two id lists and a map of per-obstacle data in
 * step. Each step picks the obstacles that may move now, writes the new position into the model
 * and raises that obstacle's own event.
 */
#include "minigames/arithmetic_run/controller/ObstaclesPositionController.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"

namespace Zemlo::ArithmeticRun {

TYPE(ObstaclesPositionController, ArithmeticRunController) {
  Field("_forwardTriggerDistance", &ObstaclesPositionController::_forwardTriggerDistance);
  Field("_deactivationDistance", &ObstaclesPositionController::_deactivationDistance);
}

void ObstaclesPositionController::AddObstacle(std::int32_t instanceId) {
  _spawnedObstacles.push_back(instanceId);
  // Without data, or for an obstacle without a movement, the id still counts as spawned but gets
  // no event.
  const std::shared_ptr<Obstacle> obstacle = Data() == nullptr ? nullptr : Data()->Level()->GetObstacle(instanceId);
  if (obstacle == nullptr || obstacle->Movement() == nullptr) return;
  _movingObstacles.push_back(instanceId);
  _movingData[instanceId] = std::make_shared<ObstacleData>(obstacle);
}

void ObstaclesPositionController::RemoveObstacle(std::int32_t instanceId) {
  std::erase(_spawnedObstacles, instanceId);
  std::erase(_movingObstacles, instanceId);
  _movingData.erase(instanceId);
}

IWeakObservable<>* ObstaclesPositionController::GetPositionUpdatedEvent(std::int32_t instanceId) {
  const auto data = _movingData.find(instanceId);
  // The pointer is valid only until RemoveObstacle drops the data.
  return data == _movingData.end() ? nullptr : &data->second->UpdateEvent;
}

Vector2 ObstaclesPositionController::GetPosition(std::int32_t instanceId) const {
  const std::shared_ptr<Obstacle> obstacle = Data() == nullptr ? nullptr : Data()->Level()->GetObstacle(instanceId);
  return obstacle == nullptr ? Vector2() : obstacle->LevelPosition();
}

void ObstaclesPositionController::StepLevel(float seconds) {
  const ILevelState& state = *Data()->LevelState();
  if (!state.IsStarted() || state.IsFinished()) return;
  const std::vector<std::int32_t> now = _movingObstacles;  // a listener may remove obstacles
  for (const std::int32_t id : now) {
    const auto found = _movingData.find(id);
    // An earlier listener in this same step may have removed this obstacle.
    if (found == _movingData.end()) continue;
    // This copy keeps the data and its event alive if a listener removes the obstacle while the
    // event is being raised.
    const std::shared_ptr<ObstacleData> data = found->second;
    if (IsMovingNow(*data->Instance)) Move(*data, seconds);
  }
}

bool ObstaclesPositionController::IsMovingNow(const Obstacle& obstacle) const {
  const IObstacleMovement& movement = *obstacle.Movement();
  if (_game->PlayerPosition()->IsStopped() && !movement.MoveWhenPlayerStopped()) return false;
  const float ahead = obstacle.LevelPosition().Y - Data()->Player()->LevelPosition().Y;
  // With distances of 35 and 5 and the player at 50, a camera-bound obstacle moves between 45 and
  // 85 along the lane.
  return !movement.ActiveOnlyWhenInCamera() || (ahead <= _forwardTriggerDistance && ahead >= -_deactivationDistance);
}

void ObstaclesPositionController::Move(ObstacleData& data, float seconds) const {
  constexpr float SmallestWay = 1e-5f;
  const Vector2 speed = data.Instance->Movement()->Speed();
  const Vector2 before = data.Instance->LevelPosition();
  const Vector2 position{
      std::clamp(before.X + seconds * speed.X * static_cast<float>(StaticLevel()->Width()), 0.f, 1.f),
      std::clamp(before.Y + seconds * speed.Y, 0.f, static_cast<float>(StaticLevel()->Length()))};
  // An obstacle held at the edge by the clamp does not wake its listeners on every step.
  if (Distance(before, position) < SmallestWay) return;
  data.Instance->SetLevelPosition(position);
  data.UpdateEvent.Raise();
}

}  // namespace Zemlo::ArithmeticRun
