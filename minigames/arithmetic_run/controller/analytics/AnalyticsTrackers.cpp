/*
 * Watches the player position and the level state and turns them into events, which leave through
 * EmmitEvent. The wrapper drops small moves before the trackers of the path and of evaded
 * obstacles see them. The path tracker holds a possible turning point until the new direction has
 * lasted. The obstacle tracker schedules a report when the player passes an obstacle and cancels
 * it if ResolveObstacle comes first. Score, spawned obstacles and the wrapped controller are held
 * by reference, so they must outlive their users.
 */
#include "minigames/arithmetic_run/controller/analytics/AnalyticsTrackers.h"

#include <array>
#include <cmath>
#include <string_view>

#include "engine/base/Format.h"
#include "engine/base/Ref.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"

namespace Zemlo::ArithmeticRun::Controller::Analytics {

HighPerformancePlayerPositionControllerWrapper::HighPerformancePlayerPositionControllerWrapper(
    float sensitivity, IPlayerPositionController& controller)
    : _sensitivity(sensitivity), _playerPositionController(controller) {
  controller.PlayerPositionChangedEvent().Subscribe(this,
                                                    &HighPerformancePlayerPositionControllerWrapper::OnPositionChanged);
}

void HighPerformancePlayerPositionControllerWrapper::OnPositionChanged() {
  const Vector2 position = PlayerPosition();
  // The distance is measured from the last position passed on, not from the last update, so small
  // steps add up: with a sensitivity of 1, steps of 0.4 in one direction raise the event at every
  // third one. The first update passes in any case.
  if (_previousPosition && Distance(*_previousPosition, position) < _sensitivity) return;
  _previousPosition = position;
  _playerPositionChangedEvent.Raise();
}

// The start is a candidate without a direction, so it is reported as the first point once a
// direction has held. The initialisers build on each other and run in the order in which the
// members are declared.
PlayerPositionAnalytics::PlayerPositionAnalytics(std::shared_ptr<IPlayerPositionController> playerPositionController)
    : _playerPositionController(std::move(playerPositionController)),
      _candidatePosition(_playerPositionController->PlayerPosition()),
      _previousPosition(*_candidatePosition) {
  _playerPositionController->PlayerPositionChangedEvent().Subscribe(this, &PlayerPositionAnalytics::OnPositionChanged);
}

PlayerPositionAnalytics::MovementDirection PlayerPositionAnalytics::DirectionTo(Vector2 position) const {
  const float way = position.X - _previousPosition.X;
  // Up to 0.01 sideways since the last position is still straight, such as a move from 0.5 to
  // 0.505.
  if (std::abs(way) <= _xEpsilon) return MovementDirection::Straight;
  return way > 0 ? MovementDirection::Right : MovementDirection::Left;
}

// Measures from the candidate, which must be set: going straight takes 1 unit of Y, a side takes
// 0.01 of X.
bool PlayerPositionAnalytics::HasHeld(MovementDirection direction, Vector2 position) const {
  return direction == MovementDirection::Straight ? std::abs(position.Y - _candidatePosition->Y) >= _yEpsilon
                                                  : std::abs(position.X - _candidatePosition->X) >= _xEpsilon;
}

void PlayerPositionAnalytics::OnPositionChanged() {
  const Vector2 position = _playerPositionController->PlayerPosition();
  const MovementDirection direction = DirectionTo(position);
  if (direction != _previousDirection) {
    if (_candidatePositionDirection == direction) {
      // The player is back in the direction from before the turn, so it was a short swerve and is
      // forgotten.
      _candidatePosition.reset();
      _candidatePositionDirection.reset();
    } else if (!_candidatePosition) {
      // The turn began at the last position, before this move. After running straight to (0.5,
      // 11), a move to (0.4, 12) makes (0.5, 11) the candidate; the next one to (0.3, 13) is still
      // to the left and 0.2 away from it, so (0.50, 11.00) is reported. A change to a third
      // direction keeps the first candidate.
      _candidatePosition = _previousPosition;
      _candidatePositionDirection = _previousDirection;
    }
  } else if (_candidatePosition && HasHeld(direction, position)) {
    constexpr std::array<std::string_view, 3> Names{"Straight", "Left", "Right"};
    const Vector2 turn = *_candidatePosition;
    Services::Log()->Info(
        Format("New direction: {0}\nPlayer pos: {1}", Names[static_cast<std::size_t>(direction)], PositionText(turn)));
    // `turn` is a copy, so the candidate can be cleared before the event is raised.
    _candidatePosition.reset();
    _candidatePositionDirection.reset();
    EmmitEvent(PlayerPathAnalyticsEvent(turn));
  }
  _previousPosition = position;
  _previousDirection = direction;
}

LevelStateAnalytics::LevelStateAnalytics(IWeakObservable<ILevelStateData>& levelStateUpdates, std::string levelId,
                                         const PlayerScoreController& playerScoreController,
                                         std::size_t obstaclesAmount)
    : _levelId(std::move(levelId)), _playerScoreController(playerScoreController), _obstaclesAmount(obstaclesAmount) {
  levelStateUpdates.Subscribe(this, &LevelStateAnalytics::OnLevelStateChanged);
}

void LevelStateAnalytics::OnLevelStateChanged(ILevelStateData& state) {
  if (!state.IsStarted()) return;
  const std::int32_t score = _playerScoreController.Score();
  if (state.IsFinished()) {
    EmmitEvent(LevelStateAnalyticsEvent(_levelId, state.Result(), score));
  } else {
    EmmitEvent(LevelStartedAnalyticsEvent(_levelId, score, _obstaclesAmount));
  }
}

EvadedObstaclesAnalytics::EvadedObstaclesAnalytics(std::shared_ptr<IPlayerPositionController> playerPositionController,
                                                   const PlayerScoreController& playerScoreController,
                                                   const ISpawnedObstaclesProvider& spawnedObstaclesProvider,
                                                   std::shared_ptr<ILevel> level)
    : _playerPositionController(std::move(playerPositionController)),
      _spawnedObstaclesProvider(spawnedObstaclesProvider),
      _level(std::move(level)),
      _playerScoreController(playerScoreController) {
  _playerPositionController->PlayerPositionChangedEvent().Subscribe(this, &EvadedObstaclesAnalytics::OnPositionChanged);
}

void EvadedObstaclesAnalytics::OnPositionChanged() {
  auto* runner = FindService<ICoroutineRunner>();
  if (runner == nullptr) return;
  const float distance = _playerPositionController->PlayerPosition().Y;
  for (const std::int32_t id : _spawnedObstaclesProvider.SpawnedObstacles()) {
    // An entry outlives its scheduled report, so even an obstacle without an event, which is never
    // marked as resolved, is scheduled just once.
    if (_resolvedObstacles.contains(id) || _pendingEvents.contains(id)) continue;
    const std::shared_ptr<Obstacle> obstacle = _level->GetObstacle(id);
    if (obstacle == nullptr || obstacle->LevelPosition().Y >= distance) continue;
    // Score and position are fixed at the moment of passing, while the other obstacle data is read
    // when the report is made.
    const std::int32_t score = _playerScoreController.Score();
    const Vector2 position = obstacle->LevelPosition();
    _pendingEvents[id] = runner->ScheduleWithSeconds(
        [this, life = Life(this), obstacle, score, position] {
          // A new level can replace the tracker during the delay, so its life is checked before
          // `this` is used. The captured pointer keeps the obstacle itself alive.
          if (!life.IsOver()) Report(*obstacle, score, position);
        },
        _evadedConsiderationDelay);
  }
}

// Weapons and crowds have no event.
void EvadedObstaclesAnalytics::Report(const Obstacle& obstacle, std::int32_t score, Vector2 position) {
  if (const auto* gate = dynamic_cast<const ArithmeticGate*>(&obstacle)) {
    EmmitEvent(ArithmeticGateAnalyticsEvent(*gate, score, position));
  } else if (const auto* encounter = dynamic_cast<const ThresholdEncounter*>(&obstacle)) {
    EmmitEvent(ThresholdEncounterAnalyticsEvent(*encounter, score, position));
  } else if (const auto* field = dynamic_cast<const DamageOverTimeField*>(&obstacle)) {
    EmmitEvent(DamageOverTimeFieldAnalyticsEvent(*field, score, false, position));
  } else if (const auto* bar = dynamic_cast<const BonusBarObstacle*>(&obstacle)) {
    EmmitEvent(BonusBarObstacleAnalyticsEvent(*bar, score, position));
  }
}

void EvadedObstaclesAnalytics::ResolveObstacle(std::int32_t instanceId) {
  // The id is kept even if nothing is pending, because an obstacle can be dealt with before the
  // player has passed it.
  _resolvedObstacles.insert(instanceId);
  const auto pending = _pendingEvents.find(instanceId);
  if (pending == _pendingEvents.end()) return;
  if (auto* runner = FindService<ICoroutineRunner>()) runner->Stop(pending->second);
  _pendingEvents.erase(pending);
}

}  // namespace Zemlo::ArithmeticRun::Controller::Analytics
