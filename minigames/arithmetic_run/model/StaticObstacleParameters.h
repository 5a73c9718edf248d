/*
 * Stores the settings of obstacles as plain fields with defaults and exposes them through the
 * read-only interfaces of the run. The fields are private and have no setters; the friend structs
 * are the way in for the code that registers them. The classes in the namespace ObstacleParameters
 * each describe one kind of obstacle, while the class of the same name in Static holds a pointer
 * to each of them and a type that selects one. Fields that are not set keep the initial values
 * given here.
 */
#pragma once

#include "minigames/arithmetic_run/model/SpawnPositions.h"
#include "minigames/arithmetic_run/model/StaticContracts.h"

namespace Zemlo::ArithmeticRun {

// The settings of each kind of obstacle, as the files of the levels have them.
namespace ObstacleParameters {

// One side of a gate. The getters return the stored values unchecked, so nothing here ensures that
// the minimum score for the scale is below the maximum.
class ArithmeticGateOperation : public IArithmeticGateOperation {
 public:
  float Value() const override { return _value; }
  ArithmeticGateOperationType OperationType() const override { return _operation; }
  float ProjectileDamageMultiplier() const override { return _projectileDamageMultiplier; }
  std::int32_t MinScoreForScale() const override { return _minScoreForScale; }
  std::int32_t MaxScoreForScale() const override { return _maxScoreForScale; }

 private:
  friend struct AuthoredOperationTable;

  ArithmeticGateOperationType _operation = ArithmeticGateOperationType::Addition;
  float _value = 0;
  float _projectileDamageMultiplier = 1;
  std::int32_t _minScoreForScale = 0;
  std::int32_t _maxScoreForScale = 0;
};

class ArithmeticGateParameters : public IArithmeticGateParameters {
 public:
  std::vector<std::shared_ptr<const IArithmeticGateOperation>> Operations() const override {
    // The vector is new on each call but shares the operations with this object, so they stay
    // alive even if the gate's parameters are released first.
    return {_leftOperation, _rightOperation};
  }

 private:
  friend struct ArithmeticGateParametersType;

  // Each side begins with an operation of its own, so setting one side cannot change the other,
  // and a side that is never set is an Addition of 0 instead of null.
  std::shared_ptr<ArithmeticGateOperation> _leftOperation = std::make_shared<ArithmeticGateOperation>();
  std::shared_ptr<ArithmeticGateOperation> _rightOperation = std::make_shared<ArithmeticGateOperation>();
};

class ThresholdEncounterParameters : public IThresholdEncounterParameters {
 public:
  std::int32_t Threshold() const override { return _threshold; }
  float ProjectileDamageReflectionMultiplier() const override { return _projectileDamageReflectionMultiplier; }

 private:
  friend struct ThresholdEncounterParametersType;

  std::int32_t _threshold = 0;
  // At 1 the factor leaves a multiplied amount unchanged; 0 would cancel it.
  float _projectileDamageReflectionMultiplier = 1;
};

class DamageOverTimeFieldParameters : public IDamageOverTimeFieldParameters {
 public:
  std::int32_t DamagePerSecond() const override { return _damagePerSecond; }
  std::int32_t SlowPercentage() const override { return _slowPercentage; }

 private:
  friend struct DamageOverTimeFieldParametersType;

  std::int32_t _damagePerSecond = 0;
  std::int32_t _slowPercentage = 0;
};

class WeaponPickupParameters : public IWeaponPickupParameters {
 public:
  std::int32_t WeaponId() const override { return _weaponId; }
  // The enum needs its namespace here, because inside the class the plain name means this method.
  ArithmeticRun::WeaponPickupMode WeaponPickupMode() const override { return _weaponPickupMode; }
  std::int32_t Value() const override { return _value; }

 private:
  friend struct WeaponPickupParametersType;

  std::int32_t _weaponId = 0;
  ArithmeticRun::WeaponPickupMode _weaponPickupMode = ArithmeticRun::WeaponPickupMode::DestroyToCollect;
  std::int32_t _value = 0;
};

class CrowdParameters : public ICrowdParameters {
 public:
  std::int32_t CrowdAmount() const override { return _crowdAmount; }
  float MinSpawnDistanceBetweenCharacters() const override { return _minSpawnDistanceBetweenCharacters; }
  const ISpawnPositionsStrategy& SpawnPositionsStrategy() const override;
  std::int32_t CrowdCharacterHealth() const override { return _crowdCharacterHealth; }

 private:
  friend struct CrowdParametersType;

  // A crowd with no settings has no characters: an amount of 0 makes GetPositions return an empty
  // list without a warning.
  std::int32_t _crowdAmount = 0;
  std::int32_t _crowdCharacterHealth = 1;
  // Positions exactly this far apart are still accepted. A larger distance makes more draws fail,
  // so a small area may yield fewer characters than the amount asks for.
  float _minSpawnDistanceBetweenCharacters = 0.1f;
  CrowdSpawnPositionsType _crowdSpawnPositionsType = CrowdSpawnPositionsType::Rectangle;
  // Both areas are held by value and exist whatever the type says. SpawnPositionsStrategy()
  // returns a reference to one of them, which is valid only as long as this object.
  SpawnPositionsRectangle _spawnPositionsRectangle;
  SpawnPositionsCircle _spawnPositionsCircle;
};

}  // namespace ObstacleParameters

namespace Static {

// How an obstacle moves by itself. With both flags at their default of false, movement is neither
// limited to the camera's view nor continued while the player stands still.
class ObstacleMovement : public IObstacleMovement {
 public:
  Vector2 Speed() const override { return _speed; }
  bool ActiveOnlyWhenInCamera() const override { return _activeOnlyWhenInCamera; }
  bool MoveWhenPlayerStopped() const override { return _moveWhenPlayerStopped; }

 private:
  friend struct ObstacleMovementType;

  Vector2 _speed;
  bool _activeOnlyWhenInCamera = false;
  bool _moveWhenPlayerStopped = false;
};

// One block of settings for each kind of obstacle, of which `_type` selects one.
class ObstacleParameters {
 public:
  // Throws std::out_of_range if the type has no block.
  std::shared_ptr<const IObstacleParameters> Parameters() const;

 private:
  friend struct ObstacleParametersType;
  template <class T>
  using Block = std::shared_ptr<T>;

  // Together with the null blocks below, this default means that an object with nothing set yields
  // the parameters of a default gate and does not throw.
  ObstacleType _type = ObstacleType::ArithmeticGate;
  // The path starts at ArithmeticRun because inside this class the name ObstacleParameters means
  // the class itself and hides the namespace.
  Block<ArithmeticRun::ObstacleParameters::ArithmeticGateParameters> _arithmeticGateParameters;
  Block<ArithmeticRun::ObstacleParameters::ThresholdEncounterParameters> _thresholdEncounterParameters;
  Block<ArithmeticRun::ObstacleParameters::DamageOverTimeFieldParameters> _damageOverTimeFieldParameters;
  Block<ArithmeticRun::ObstacleParameters::WeaponPickupParameters> _weaponPickupParameters;
  Block<ArithmeticRun::ObstacleParameters::CrowdParameters> _crowdParameters;
};

}  // namespace Static

}  // namespace Zemlo::ArithmeticRun
