/*
 * Registers the fields of the obstacle settings under their names and turns the selected settings
 * into the interfaces that the run works with. Parameters() picks the block that matches the type
 * and replaces an absent one with defaults. For a crowd, a second choice of the same kind then
 * picks the area in which its characters stand. Both choices throw on a value they have no case
 * for.
 */
#include "minigames/arithmetic_run/model/StaticObstacleParameters.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Type.h"

namespace Zemlo::ArithmeticRun {

namespace ObstacleParameters {

// AuthoredOperationTable is the friend that ArithmeticGateOperation declares, which gives this
// table access to the private fields. The other tables rely on friends named after the class with
// "Type" at the end, so class and friend have to be renamed together.
TYPE_AS(AuthoredOperationTable, ArithmeticGateOperation, void) {
  Member("_operation", &ArithmeticGateOperation::_operation);
  Member("_value", &ArithmeticGateOperation::_value);
  Member("_projectileDamageMultiplier", &ArithmeticGateOperation::_projectileDamageMultiplier);
  Member("_minScoreForScale", &ArithmeticGateOperation::_minScoreForScale);
  Member("_maxScoreForScale", &ArithmeticGateOperation::_maxScoreForScale);
}
TYPE(ArithmeticGateParameters, void) {
  Member("_leftOperation", &ArithmeticGateParameters::_leftOperation);
  Member("_rightOperation", &ArithmeticGateParameters::_rightOperation);
}
TYPE(ThresholdEncounterParameters, void) {
  Member("_threshold", &ThresholdEncounterParameters::_threshold);
  Member("_projectileDamageReflectionMultiplier", &ThresholdEncounterParameters::_projectileDamageReflectionMultiplier);
}
TYPE(DamageOverTimeFieldParameters, void) {
  Member("_damagePerSecond", &DamageOverTimeFieldParameters::_damagePerSecond);
  Member("_slowPercentage", &DamageOverTimeFieldParameters::_slowPercentage);
}
TYPE(WeaponPickupParameters, void) {
  Member("_weaponId", &WeaponPickupParameters::_weaponId);
  Member("_weaponPickupMode", &WeaponPickupParameters::_weaponPickupMode);
  Member("_value", &WeaponPickupParameters::_value);
}
TYPE(CrowdParameters, void) {
  Member("_crowdAmount", &CrowdParameters::_crowdAmount);
  Member("_crowdCharacterHealth", &CrowdParameters::_crowdCharacterHealth);
  Member("_minSpawnDistanceBetweenCharacters", &CrowdParameters::_minSpawnDistanceBetweenCharacters);
  // The type and both areas are separate members, so settings for the area that is not selected
  // have no effect on the crowd.
  Member("_crowdSpawnPositionsType", &CrowdParameters::_crowdSpawnPositionsType);
  Member("_spawnPositionsRectangle", &CrowdParameters::_spawnPositionsRectangle);
  Member("_spawnPositionsCircle", &CrowdParameters::_spawnPositionsCircle);
}

// The reference points into this object, so it must not outlive the parameters.
const ISpawnPositionsStrategy& CrowdParameters::SpawnPositionsStrategy() const {
  switch (_crowdSpawnPositionsType) {
    case CrowdSpawnPositionsType::Rectangle:
      return _spawnPositionsRectangle;
    case CrowdSpawnPositionsType::Circle:
      return _spawnPositionsCircle;
  }
  // Reached only when the stored number matches no enumerator. Without a default label above,
  // compilers can warn when a new enumerator has no case.
  throw std::out_of_range(Format("a crowd has no area of the type {0}", _crowdSpawnPositionsType));
}

}  // namespace ObstacleParameters

namespace Static {

TYPE(ObstacleMovement, void) {
  Member("_speed", &ObstacleMovement::_speed);
  Member("_activeOnlyWhenInCamera", &ObstacleMovement::_activeOnlyWhenInCamera);
  Member("_moveWhenPlayerStopped", &ObstacleMovement::_moveWhenPlayerStopped);
}
// BonusBar and Unused have no block here. A new kind needs a block in the class, a line in this
// table and a case in Parameters().
TYPE(ObstacleParameters, void) {
  Member("_type", &ObstacleParameters::_type);
  Member("_arithmeticGateParameters", &ObstacleParameters::_arithmeticGateParameters);
  Member("_thresholdEncounterParameters", &ObstacleParameters::_thresholdEncounterParameters);
  Member("_damageOverTimeFieldParameters", &ObstacleParameters::_damageOverTimeFieldParameters);
  Member("_weaponPickupParameters", &ObstacleParameters::_weaponPickupParameters);
  Member("_crowdParameters", &ObstacleParameters::_crowdParameters);
}

namespace {

// A block that the file leaves out has the default settings.
template <class T>
std::shared_ptr<const IObstacleParameters> OrDefault(const std::shared_ptr<T>& block) {
  // An absent block yields a new object on each call, so callers must not compare pointers to
  // recognise the same settings. For a threshold encounter the result has threshold 0 and
  // reflection multiplier 1.
  return block == nullptr ? std::make_shared<T>() : block;
}

}  // namespace

// Only the block of the selected type is looked at: with the type Crowd, a filled gate block is
// ignored, and an absent crowd block gives a default crowd.
std::shared_ptr<const IObstacleParameters> ObstacleParameters::Parameters() const {
  switch (_type) {
    case ObstacleType::ArithmeticGate:
      return OrDefault(_arithmeticGateParameters);
    case ObstacleType::ThresholdEncounter:
      return OrDefault(_thresholdEncounterParameters);
    case ObstacleType::DamageOverTimeField:
      return OrDefault(_damageOverTimeFieldParameters);
    case ObstacleType::WeaponPickup:
      return OrDefault(_weaponPickupParameters);
    case ObstacleType::Crowd:
      return OrDefault(_crowdParameters);
    // BonusBar and Unused end here, as does a number outside the enum.
    default:
      throw std::out_of_range(Format("there are no parameters for an obstacle of the type {0}", _type));
  }
}

}  // namespace Static

}  // namespace Zemlo::ArithmeticRun
