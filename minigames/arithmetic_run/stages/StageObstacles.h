/*
 * Describes the obstacles that a level places and the parameters of each kind: arithmetic gates,
 * threshold encounters and damage fields. ArithmeticRunLevelObstacle is the entry point, which
 * refers to an obstacle record by its config id and adds position, movement and parameters for
 * this one placement. The fields are private and filled by the befriended binding structs, so the
 * rest of the program reads them through the interfaces.
 */
#pragma once

#include "framework/data/Array.h"
#include "minigames/arithmetic_run/model/StaticContracts.h"

// The obstacles of the server's levels.
namespace Zemlo::ArithmeticRun {

using FloatPair = std::shared_ptr<Array<float>>;  // across and along the lane

// Missing values are 0.
Vector2 ToVector(const FloatPair& values);

namespace Model {

// Without any data this is an addition of 0 with a damage multiplier of 1.
class ArithmeticGateOperation : public Bridge, public IArithmeticGateOperation {
 public:
  // The index is handed in from outside and is not one of the members bound to the data.
  void SetIndex(std::int32_t index) { Index = index; }

  float Value() const override { return _value; }
  ArithmeticGateOperationType OperationType() const override { return _operationType; }
  float ProjectileDamageMultiplier() const override { return _projectileDamageMultiplier; }
  std::int32_t MinScoreForScale() const override { return _minScoreForScale; }
  std::int32_t MaxScoreForScale() const override { return _maxScoreForScale; }

  std::int32_t Index = 0;

 private:
  friend struct StageGateOperationType;

  ArithmeticGateOperationType _operationType = ArithmeticGateOperationType::Addition;
  float _value = 0;
  float _projectileDamageMultiplier = 1;
  // Both bounds are 0 unless the data sets them.
  std::int32_t _minScoreForScale = 0;
  std::int32_t _maxScoreForScale = 0;
};

class ArithmeticGateParameters : public Bridge, public IArithmeticGateParameters {
 public:
  std::vector<std::shared_ptr<const IArithmeticGateOperation>> Operations() const override;

 private:
  friend struct StageGateParametersType;
  // Null if the data has no operations. Operations() then returns an empty list.
  std::shared_ptr<Array<ArithmeticGateOperation>> _operations;
};

class ThresholdEncounterParameters : public Bridge, public IThresholdEncounterParameters {
 public:
  std::int32_t Threshold() const override { return _threshold; }
  float ProjectileDamageReflectionMultiplier() const override { return _projectileDamageReflectionMultiplier; }

 private:
  friend struct StageThresholdParametersType;
  std::int32_t _threshold = 0;
  // Starts at 1 and not 0, so a missing value leaves the reflected damage unscaled.
  float _projectileDamageReflectionMultiplier = 1;
};

class DamageOverTimeFieldParameters : public Bridge, public IDamageOverTimeFieldParameters {
 public:
  std::int32_t DamagePerSecond() const override { return _damagePerSecond; }
  std::int32_t SlowPercentage() const override { return _slowPercentage; }

 private:
  friend struct StageFieldParametersType;
  std::int32_t _damagePerSecond = 0;
  std::int32_t _slowPercentage = 0;
};

// Not a set of obstacle parameters itself but a wrapper with one slot for each kind. Parameters()
// unwraps it, so callers never see the wrapper. A new kind needs a slot here, a key in the binding
// and a place in the order of Parameters().
class ObstacleParameters : public Bridge {
 public:
  // The first of the three that is there, or null.
  std::shared_ptr<const IObstacleParameters> Parameters() const;

 private:
  friend struct StageObstacleParametersType;
  std::shared_ptr<ArithmeticGateParameters> _arithmeticGateParameters;
  std::shared_ptr<ThresholdEncounterParameters> _thresholdEncounterParameters;
  std::shared_ptr<DamageOverTimeFieldParameters> _damageOverTimeFieldParameters;
};

}  // namespace Model

// An obstacle that a level places.
class ArithmeticRunLevelObstacle : public Bridge, public IObstacleSpawnData {
 public:
  // A fixed copy of the values at the time of the call. A later update of the obstacle's data does
  // not reach a movement that was already handed out.
  class ObstacleMovement : public IObstacleMovement {
   public:
    ObstacleMovement(Vector2 speed, bool activeOnlyWhenInCamera, bool moveWhenPlayerStopped)
        : _speed(speed),
          _activeOnlyWhenInCamera(activeOnlyWhenInCamera),
          _moveWhenPlayerStopped(moveWhenPlayerStopped) {}
    Vector2 Speed() const override { return _speed; }
    bool ActiveOnlyWhenInCamera() const override { return _activeOnlyWhenInCamera; }
    bool MoveWhenPlayerStopped() const override { return _moveWhenPlayerStopped; }

   private:
    const Vector2 _speed;
    const bool _activeOnlyWhenInCamera;
    const bool _moveWhenPlayerStopped;
  };

  void SetIndex(std::int32_t index) { Index = index; }

  // Refers to the obstacle record that supplies the type and the template.
  std::int32_t ObstacleConfigId() const override { return _obstacleConfigId; }
  Vector2 SpawnPosition() const override { return ToVector(_spawnPositionValues); }
  // Null for an obstacle that does not move by itself. Each call for a moving one makes a new
  // object, so keep the result instead of asking again and again.
  std::shared_ptr<const IObstacleMovement> BaseMovement() const override;
  std::shared_ptr<const IObstacleParameters> Parameters() const override;

  std::int32_t Index = 0;

 private:
  friend struct ArithmeticRunLevelObstacleType;

  std::int32_t _obstacleConfigId = 0;
  // Either pair may be null: the obstacle is then placed at zero or stands still.
  FloatPair _spawnPositionValues;
  FloatPair _speedValues;
  // These two flags reach the run only as part of the movement, so they have no effect on an
  // obstacle without speed.
  bool _activeOnlyWhenInCamera = false;
  bool _moveWhenPlayerStopped = false;
  std::shared_ptr<Model::ObstacleParameters> _parametersValues;
};

class ArithmeticRunLevelObstacles : public Array<ArithmeticRunLevelObstacle> {};

}  // namespace Zemlo::ArithmeticRun
