#pragma once

#include <map>
#include <set>

#include "minigames/arithmetic_run/controller/ObstaclesPositionController.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/analytics/AnalyticsEvent.h"

namespace Zemlo::ArithmeticRun {

class PlayerScoreController;

namespace Controller::Analytics {

// Raises the position event only when the player has moved far enough since the last time.
class HighPerformancePlayerPositionControllerWrapper : public IPlayerPositionController, public Tracked {
 public:
  HighPerformancePlayerPositionControllerWrapper(float sensitivity, IPlayerPositionController& controller);

  Vector2 PlayerSpeed() const override { return _playerPositionController.PlayerSpeed(); }
  Vector2 PlayerPosition() const override { return _playerPositionController.PlayerPosition(); }
  IWeakObservable<>& PlayerPositionChangedEvent() override { return _playerPositionChangedEvent; }

 private:
  void OnPositionChanged();

  const float _sensitivity;
  IPlayerPositionController& _playerPositionController;
  WeakEvent<> _playerPositionChangedEvent;
  std::optional<Vector2> _previousPosition;
};

// Base class of what turns the course of a level into events.
class AnalyticsEventEmitter : public Tracked {
 public:
  IWeakObservable<const AnalyticsEvent>& NewAnalyticsEvent() { return _newAnalyticsEvent; }

 protected:
  void EmmitEvent(const AnalyticsEvent& analyticsEvent) { _newAnalyticsEvent.Raise(analyticsEvent); }

 private:
  WeakEvent<const AnalyticsEvent> _newAnalyticsEvent;
};

// Reports where the player began to steer in another direction and kept doing so.
class PlayerPositionAnalytics : public AnalyticsEventEmitter {
 public:
  explicit PlayerPositionAnalytics(std::shared_ptr<IPlayerPositionController> playerPositionController);

 private:
  enum class MovementDirection { Straight, Left, Right };

  void OnPositionChanged();
  MovementDirection DirectionTo(Vector2 position) const;
  bool HasHeld(MovementDirection direction, Vector2 position) const;

  const float _xEpsilon = 0.01f;
  const float _yEpsilon = 1;
  const std::shared_ptr<IPlayerPositionController> _playerPositionController;
  MovementDirection _previousDirection = MovementDirection::Straight;
  std::optional<Vector2> _candidatePosition;
  std::optional<MovementDirection> _candidatePositionDirection;
  Vector2 _previousPosition;
};

// Reports the start and the result of the level.
class LevelStateAnalytics : public AnalyticsEventEmitter {
 public:
  LevelStateAnalytics(IWeakObservable<ILevelStateData>& levelStateUpdates, std::string levelId,
                      const PlayerScoreController& playerScoreController, std::size_t obstaclesAmount);

 private:
  void OnLevelStateChanged(ILevelStateData& state);

  const std::string _levelId;
  const PlayerScoreController& _playerScoreController;
  const std::size_t _obstaclesAmount;
};

// Reports the obstacles that the player has passed without dealing with them.
class EvadedObstaclesAnalytics : public AnalyticsEventEmitter {
 public:
  EvadedObstaclesAnalytics(std::shared_ptr<IPlayerPositionController> playerPositionController,
                           const PlayerScoreController& playerScoreController,
                           const ISpawnedObstaclesProvider& spawnedObstaclesProvider, std::shared_ptr<ILevel> level);

  // The obstacle has been reported otherwise.
  void ResolveObstacle(std::int32_t instanceId);

 private:
  void OnPositionChanged();
  void Report(const Obstacle& obstacle, std::int32_t score, Vector2 position);

  const float _evadedConsiderationDelay = 0.5f;  // seconds
  const std::shared_ptr<IPlayerPositionController> _playerPositionController;
  const ISpawnedObstaclesProvider& _spawnedObstaclesProvider;
  std::set<std::int32_t> _resolvedObstacles;
  const std::shared_ptr<ILevel> _level;
  const PlayerScoreController& _playerScoreController;
  std::map<std::int32_t, SequenceHandle> _pendingEvents;  // by instance id
};

}  // namespace Controller::Analytics

}  // namespace Zemlo::ArithmeticRun
