/*
 * Binds the obstacle data of a level to its classes and turns the raw values into what the run
 * asks for. A placed obstacle carries a position, an optional speed and an optional block of
 * parameters, and the parameter block holds one object for each kind of obstacle.
 */
#include "minigames/arithmetic_run/stages/StageObstacles.h"

#include <limits>

#include "framework/data/BoolConverter.h"

namespace Zemlo::ArithmeticRun {

namespace Model {

// The binding struct gets an explicit name here, and the class befriends it under that name.
// Renaming one without the other would cut off access to the private fields.
TYPE_AS(StageGateOperationType, ArithmeticGateOperation, Bridge) {
  Member("t", &ArithmeticGateOperation::_operationType);
  Member("v", &ArithmeticGateOperation::_value);
  Member("pdm", &ArithmeticGateOperation::_projectileDamageMultiplier);
  Member("mins", &ArithmeticGateOperation::_minScoreForScale);
  Member("maxs", &ArithmeticGateOperation::_maxScoreForScale);
}
TYPE_AS(StageGateParametersType, ArithmeticGateParameters, Bridge) {
  Member("op", &ArithmeticGateParameters::_operations);
}
TYPE_AS(StageThresholdParametersType, ThresholdEncounterParameters, Bridge) {
  Member("d", &ThresholdEncounterParameters::_threshold);
  Member("pdrm", &ThresholdEncounterParameters::_projectileDamageReflectionMultiplier);
}
TYPE_AS(StageFieldParametersType, DamageOverTimeFieldParameters, Bridge) {
  Member("dps", &DamageOverTimeFieldParameters::_damagePerSecond);
  Member("slow", &DamageOverTimeFieldParameters::_slowPercentage);
}
TYPE_AS(StageObstacleParametersType, ObstacleParameters, Bridge) {
  Member("ag_params", &ObstacleParameters::_arithmeticGateParameters);
  Member("te_params", &ObstacleParameters::_thresholdEncounterParameters);
  Member("dotf_params", &ObstacleParameters::_damageOverTimeFieldParameters);
}

std::vector<std::shared_ptr<const IArithmeticGateOperation>> ArithmeticGateParameters::Operations() const {
  // A gate without an op value has no operations.
  if (!_operations) return {};
  return {_operations->Value().begin(), _operations->Value().end()};
}

std::shared_ptr<const IObstacleParameters> ObstacleParameters::Parameters() const {
  // The order decides if several are sent: with both te_params and dotf_params the threshold
  // encounter wins. The last one is returned unchecked, so the result is null if none was sent.
  if (_arithmeticGateParameters) return _arithmeticGateParameters;
  if (_thresholdEncounterParameters) return _thresholdEncounterParameters;
  return _damageOverTimeFieldParameters;
}

}  // namespace Model

TYPE(ArithmeticRunLevelObstacle, Bridge) {
  Member("o", &ArithmeticRunLevelObstacle::_obstacleConfigId);
  Member("spawn", &ArithmeticRunLevelObstacle::_spawnPositionValues);
  Member("speed", &ArithmeticRunLevelObstacle::_speedValues);
  Member("aoc", &ArithmeticRunLevelObstacle::_activeOnlyWhenInCamera).Read<BoolConverter>();
  Member("mwps", &ArithmeticRunLevelObstacle::_moveWhenPlayerStopped).Read<BoolConverter>();
  Member("params", &ArithmeticRunLevelObstacle::_parametersValues);
}

Vector2 ToVector(const FloatPair& values) {
  return values ? Vector2{values->Get(0), values->Get(1)} : Vector2{};
}

std::shared_ptr<const IObstacleMovement> ArithmeticRunLevelObstacle::BaseMovement() const {
  const Vector2 speed = ToVector(_speedValues);
  // The limit is the smallest positive float, so in effect only a zero speed counts as standing
  // still. Such an obstacle gets no movement at all, while a speed of 0.001 still makes one.
  if (speed.Length() <= std::numeric_limits<float>::denorm_min()) return nullptr;
  return std::make_shared<ObstacleMovement>(speed, _activeOnlyWhenInCamera, _moveWhenPlayerStopped);
}

std::shared_ptr<const IObstacleParameters> ArithmeticRunLevelObstacle::Parameters() const {
  // Null has two causes, no parameter block or a block with nothing in it, and the caller cannot
  // tell them apart.
  return _parametersValues ? _parametersValues->Parameters() : nullptr;
}

}  // namespace Zemlo::ArithmeticRun
