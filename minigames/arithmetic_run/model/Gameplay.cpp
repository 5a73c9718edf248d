/*
 * Carries out the state changes of a running level: the player's values, the start and end of the
 * level, and what happens to its obstacles. The Try methods that return bool make their change at
 * most once and answer true only to the call that made it, so a caller can tie one-time effects to
 * the result. Damage goes through one helper that stops at zero. A threshold or pickup that
 * reaches zero keeps its state until its own Try method is called.
 */
#include "minigames/arithmetic_run/model/Gameplay.h"

#include <algorithm>

#include "engine/base/Enum.h"

namespace Zemlo::ArithmeticRun {

ENUM(LevelResult, Undecided, Victory, Defeat);
ENUM(ArithmeticGateState, Default, LeftChosen, RightChosen);
ENUM(ThresholdEncounterState, Default, Active, Resolved);
ENUM(WeaponPickupState, Active, Resolved);
ENUM(ArmyUnitState, Idle, Run, Shoot, Dead);

namespace {

// Subtracts in 64 bits, so extreme operands cannot overflow, and clamps the result: 3 lowered by 5
// gives 0, and 3 lowered by -2 gives 5.
std::int32_t Lowered(std::int32_t value, std::int32_t by) {
  constexpr std::int64_t Highest = std::numeric_limits<std::int32_t>::max();
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(std::int64_t{value} - by, 0, Highest));
}

}  // namespace

namespace Gameplay {

Player::Player(const IStaticPlayer& settings)
    : _armyMaxSize(settings.ArmyMaxSize()),
      _armySpawnUnitThreshold(settings.ArmySpawnUnitThreshold()),
      _levelPosition(settings.SpawnPosition()) {
  SetScore(settings.InitialScore());
  SetWeaponId(settings.InitialWeaponId());
}

void Player::SetRadius(float radius) {
  _radius = std::clamp(radius, 0.f, 0.5f);
}

void Player::SetScore(std::int32_t score) {
  _score = std::max(score, 0);
}

void Player::SetWeaponId(std::int32_t weaponId) {
  _weaponId = weaponId;
  // Raised after the id is stored, so a handler that reads WeaponId() gets the new one. It is
  // raised even when the id stays the same.
  _weaponChanged.Raise(weaponId);
}

}  // namespace Gameplay

bool LevelState::TryStartLevel() {
  return !std::exchange(_isStarted, true);
}

// The first result stands: a defeat reported after a victory returns false and changes nothing.
// Whether the level was started is not checked.
bool LevelState::TryFinishLevel(bool victory) {
  if (IsFinished()) return false;
  _result = victory ? LevelResult::Victory : LevelResult::Defeat;
  return true;
}

ArithmeticGate::ArithmeticGate(ObstaclePlace place, const IArithmeticGateParameters& parameters)
    : Obstacle(std::move(place)), _operations(parameters.Operations()) {
  _operationsChangedEvent.Raise();
}

bool ArithmeticGate::TryResolve(bool left) {
  if (_state != ArithmeticGateState::Default) return false;
  _state = left ? ArithmeticGateState::LeftChosen : ArithmeticGateState::RightChosen;
  return true;
}

void ArithmeticGate::ChangeArithmeticOperation(std::int32_t index,
                                               std::shared_ptr<const IArithmeticGateOperation> operation) {
  // A negative index turns into a huge unsigned one, so at() rejects it too, before anything is
  // stored or raised.
  _operations.at(static_cast<std::size_t>(index)) = std::move(operation);
  _operationsChangedEvent.Raise();
}

BonusBarObstacle::BonusBarObstacle(ObstaclePlace place, const IBonusBarParameters& parameters)
    : Obstacle(std::move(place)), _bouncing(parameters.Bouncing()), _animationTime(parameters.AnimationTime()) {
  // Percentages are laid end to end and scaled to fractions. With 30 and 70 the ranges are 0 to
  // 0.3 and 0.3 to 1; when bouncing, the same bonuses take 0 to 0.15 and 0.15 to 0.5.
  const float length = _bouncing ? 200.f : 100.f;
  float sum = 0;
  for (const auto& bonus : parameters.Bonuses()) {
    const float end = sum + bonus->Percentage();
    _bonuses.push_back(std::make_shared<BonusBarBonus>(sum / length, end / length, bonus->Value(),
                                                       Color::Parse(bonus->ColorHex()).value_or(Colors::White)));
    sum = end;
  }
}

bool BonusBarObstacle::TryStart() {
  return !std::exchange(_isStarted, true);
}

bool BonusBarObstacle::TryAddSelectedIndex(std::int32_t index) {
  if (_selectedIndex >= 0 || index < 0) return false;
  _selectedIndex = index;
  return true;
}

void CrowdCharacterData::ApplyDamage(std::int32_t damage) {
  _health = Lowered(_health, damage);
}

CrowdData::CrowdData(ObstaclePlace place, std::shared_ptr<const ICrowdParameters> parameters)
    : Obstacle(std::move(place)), _parameters(std::move(parameters)) {
  constexpr std::int32_t TriesPerPosition = 5;
  const std::vector<Vector3> positions = _parameters->SpawnPositionsStrategy().GetPositions(
      _parameters->CrowdAmount(), _parameters->MinSpawnDistanceBetweenCharacters(), TriesPerPosition);
  // One character per returned position, so the crowd's size follows the strategy's answer, not
  // CrowdAmount() directly.
  for (const Vector3 position : positions) {
    _crowdCharacters.push_back(std::make_shared<CrowdCharacterData>(_parameters->CrowdCharacterHealth(), position));
  }
}

bool ThresholdEncounter::TryChangeToActiveState() {
  if (_state != ThresholdEncounterState::Default) return false;
  _state = ThresholdEncounterState::Active;
  return true;
}

bool ThresholdEncounter::TryChangeToResolvedState() {
  if (_state != ThresholdEncounterState::Active) return false;
  _state = ThresholdEncounterState::Resolved;
  return true;
}

void ThresholdEncounter::TryResolveWeaponProjectileDamage(std::int32_t damage) {
  _threshold = Lowered(_threshold, damage);
}

WeaponPickup::WeaponPickup(ObstaclePlace place, std::shared_ptr<const IWeaponPickupParameters> parameters)
    : Obstacle(std::move(place)), _parameters(std::move(parameters)) {
  // A pickup collected by collision needs no hits, so its value stays 0.
  if (_parameters->WeaponPickupMode() != WeaponPickupMode::CollectByCollision) _currentValue = _parameters->Value();
}

bool WeaponPickup::TryResolveState() {
  if (_state != WeaponPickupState::Active) return false;
  _state = WeaponPickupState::Resolved;
  return true;
}

void WeaponPickup::DecreaseValue(std::int32_t value) {
  _currentValue = Lowered(_currentValue, value);
}

Level::Level(std::vector<std::shared_ptr<Obstacle>> obstacles, std::string id,
             std::shared_ptr<const IStaticArithmeticGatesSettings> gatesSettings)
    : _id(std::move(id)), _obstacles(std::move(obstacles)), _gatesSettings(std::move(gatesSettings)) {
  // Reads the member, because the parameter has been moved from. If two obstacles share an
  // instance id, try_emplace keeps the first for lookups, while both stay in the list.
  for (const auto& obstacle : _obstacles) _byInstanceId.try_emplace(obstacle->InstanceId(), obstacle);
}

std::shared_ptr<Obstacle> Level::GetObstacle(std::int32_t instanceId) const {
  const auto obstacle = _byInstanceId.find(instanceId);
  return obstacle == _byInstanceId.end() ? nullptr : obstacle->second;
}

}  // namespace Zemlo::ArithmeticRun
