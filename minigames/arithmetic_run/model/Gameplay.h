/*
 * Holds the live state of one level behind the interfaces of GameplayContracts.h. Configuration
 * enters through the constructors and is either copied into fields or kept alive by a shared
 * pointer to const, so play does not alter it through these classes. An obstacle combines
 * Obstacle, which supplies its place and identity, with the data interface of its kind. Both
 * inherit IObstacleData virtually, so there is one such base and Obstacle's getters serve it for
 * both. The data interfaces lack the methods that resolve a gate, an encounter or a pickup, so
 * those calls need the concrete class.
 */
#pragma once

#include <unordered_map>

#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Zemlo::ArithmeticRun {

namespace Gameplay {

// Score and radius are clamped when set, while speed, speed modifier and position are stored as
// given. The settings are read only during construction, so they need not outlive it.
class Player : public IPlayer {
 public:
  explicit Player(const IStaticPlayer& settings);

  float Radius() const override { return _radius; }
  void SetRadius(float radius) override;
  Vector2 Speed() const override { return _speed; }
  void SetSpeed(Vector2 speed) override { _speed = speed; }
  float MaxSpeedModifier() const override { return _maxSpeedModifier; }
  void SetMaxSpeedModifier(float modifier) override { _maxSpeedModifier = modifier; }
  Vector2 LevelPosition() const override { return _levelPosition; }
  void SetLevelPosition(Vector2 position) override { _levelPosition = position; }
  std::int32_t Score() const override { return _score; }
  void SetScore(std::int32_t score) override;
  std::int32_t WeaponId() const override { return _weaponId; }
  void SetWeaponId(std::int32_t weaponId) override;
  IWeakObservable<std::int32_t>& ChangedWeaponId() override { return _weaponChanged; }
  std::int32_t ArmyMaxSize() const override { return _armyMaxSize; }
  std::int32_t ArmySpawnUnitThreshold() const override { return _armySpawnUnitThreshold; }
  // Ids of 0 and below mean no weapon, so SetWeaponId(0) disarms the player and still notifies
  // observers.
  bool IsWeaponEquipped() const override { return _weaponId > 0; }

 private:
  std::int32_t _score = 0;
  float _radius = 0;
  std::int32_t _weaponId = 0;
  WeakEvent<std::int32_t> _weaponChanged;
  const std::int32_t _armyMaxSize;
  const std::int32_t _armySpawnUnitThreshold;
  Vector2 _speed;
  float _maxSpeedModifier = 1;
  Vector2 _levelPosition;
};

}  // namespace Gameplay

// Start and finish are recorded independently. Being finished is derived from the result, so the
// two cannot disagree.
class LevelState : public ILevelState {
 public:
  LevelResult Result() const override { return _result; }
  bool IsStarted() const override { return _isStarted; }
  bool IsFinished() const override { return _result != LevelResult::Undecided; }
  bool TryStartLevel() override;
  bool TryFinishLevel(bool victory) override;

 private:
  LevelResult _result = LevelResult::Undecided;
  bool _isStarted = false;
};

// The constructors of the obstacles take these, and the parameters of their kind.
struct ObstaclePlace {
  std::int32_t StaticId = 0;
  // Level::GetObstacle looks obstacles up by this number, so it has to be unique within a level.
  std::int32_t InstanceId = 0;
  Vector2 SpawnPosition;
  std::shared_ptr<const IObstacleMovement> Movement;  // may be null
};

// Keeps the current position apart from the place it was created with, so moving an obstacle
// leaves its spawn data unchanged.
class Obstacle : public virtual IObstacleData {
 public:
  explicit Obstacle(ObstaclePlace place) : _levelPosition(place.SpawnPosition), _place(std::move(place)) {}

  Vector2 LevelPosition() const override { return _levelPosition; }
  void SetLevelPosition(Vector2 position) { _levelPosition = position; }
  std::int32_t StaticId() const override { return _place.StaticId; }
  std::int32_t InstanceId() const override { return _place.InstanceId; }
  // The obstacle keeps ownership, so the pointer must not be used after the obstacle is gone.
  const IObstacleMovement* Movement() const override { return _place.Movement.get(); }

 private:
  // Has to stay above _place: members are initialised in declaration order, and the constructor
  // copies the spawn position before it moves the whole place away.
  Vector2 _levelPosition;
  const ObstaclePlace _place;
};

// Has its own list of operations, but the operations themselves are shared and const. Changing a
// side therefore swaps a pointer in this list and leaves the configured operation as it was.
class ArithmeticGate : public Obstacle, public IArithmeticGateData {
 public:
  ArithmeticGate(ObstaclePlace place, const IArithmeticGateParameters& parameters);

  ArithmeticGateState State() const override { return _state; }
  const std::vector<std::shared_ptr<const IArithmeticGateOperation>>& Operations() const override {
    return _operations;
  }
  IWeakObservable<>& OperationsChangedEvent() override { return _operationsChangedEvent; }

  bool TryResolve(bool left);  // false if a side was taken before
  // Throws std::out_of_range if there is no such side.
  void ChangeArithmeticOperation(std::int32_t index, std::shared_ptr<const IArithmeticGateOperation> operation);

 private:
  ArithmeticGateState _state = ArithmeticGateState::Default;
  std::vector<std::shared_ptr<const IArithmeticGateOperation>> _operations;
  WeakEvent<> _operationsChangedEvent;
};

class BonusBarBonus : public IBonusBarBonus {
 public:
  // The type is written as Engine::Color because the getter Color() hides the short name inside
  // this class. BonusBarObstacle passes min and max as fractions, already scaled.
  BonusBarBonus(float min, float max, std::int32_t value, const Engine::Color& color)
      : _min(min), _max(max), _value(value), _color(color) {}

  float Min() const override { return _min; }
  float Max() const override { return _max; }
  std::int32_t Value() const override { return _value; }
  Engine::Color Color() const override { return _color; }

 private:
  const float _min;
  const float _max;
  const std::int32_t _value;
  const Engine::Color _color;
};

// Starting and selecting are separate one-time steps, and a selection does not check that the bar
// was started. The caller keeps that order.
class BonusBarObstacle : public Obstacle, public IBonusBarData {
 public:
  BonusBarObstacle(ObstaclePlace place, const IBonusBarParameters& parameters);

  bool IsStarted() const override { return _isStarted; }
  std::int32_t SelectedIndex() const override { return _selectedIndex; }
  bool Bouncing() const override { return _bouncing; }
  float AnimationTime() const override { return _animationTime; }
  const std::vector<std::shared_ptr<const IBonusBarBonus>>& Bonuses() const override { return _bonuses; }

  bool TryStart();
  // Accepts the first index that is not negative and refuses later ones. It does not compare the
  // index with Bonuses(), so the caller must pass one that exists there.
  bool TryAddSelectedIndex(std::int32_t index);

 private:
  bool _isStarted = false;
  // A negative value marks that nothing is selected yet; TryAddSelectedIndex relies on this
  // instead of a separate flag.
  std::int32_t _selectedIndex = -1;
  const bool _bouncing;
  const float _animationTime;
  std::vector<std::shared_ptr<const IBonusBarBonus>> _bonuses;
};

class CrowdCharacterData : public ICrowdCharacterData {
 public:
  CrowdCharacterData(std::int32_t health, Vector3 spawnPosition) : _health(health), _spawnPosition(spawnPosition) {}

  std::int32_t CrowdCharacterHealth() const override { return _health; }
  Vector3 SpawnPosition() const override { return _spawnPosition; }
  void ApplyDamage(std::int32_t damage) override;
  // Derived from health, which ApplyDamage never takes below 0. A character created with health 0
  // is dead from the start.
  bool IsDead() const override { return _health < 1; }

 private:
  std::int32_t _health;
  const Vector3 _spawnPosition;
};

class CrowdData : public Obstacle, public ICrowdData {
 public:
  CrowdData(ObstaclePlace place, std::shared_ptr<const ICrowdParameters> parameters);

  const ICrowdParameters& Parameters() const override { return *_parameters; }
  const std::vector<std::shared_ptr<ICrowdCharacterData>>& CrowdCharacters() const override { return _crowdCharacters; }

 private:
  // Must not be null: the constructor reads it at once, and Parameters() hands out a reference to
  // it that lives as long as this crowd, unless the pointer is shared elsewhere.
  const std::shared_ptr<const ICrowdParameters> _parameters;
  std::vector<std::shared_ptr<ICrowdCharacterData>> _crowdCharacters;
};

class DamageOverTimeField : public Obstacle, public IDamageOverTimeFieldData {
 public:
  DamageOverTimeField(ObstaclePlace place, const IDamageOverTimeFieldParameters& parameters)
      : Obstacle(std::move(place)),
        _damagePerSecond(parameters.DamagePerSecond()),
        _slowPercentage(parameters.SlowPercentage()) {}

  std::int32_t DamagePerSecond() const override { return _damagePerSecond; }
  std::int32_t SlowPercentage() const override { return _slowPercentage; }

 private:
  const std::int32_t _damagePerSecond;
  const std::int32_t _slowPercentage;
};

// Moves from Default to Active to Resolved, and a step cannot be skipped: resolving an encounter
// that was never activated returns false.
class ThresholdEncounter : public Obstacle, public IThresholdEncounterData {
 public:
  ThresholdEncounter(ObstaclePlace place, const IThresholdEncounterParameters& parameters)
      : Obstacle(std::move(place)),
        _threshold(parameters.Threshold()),
        _projectileDamageReflectionMultiplier(parameters.ProjectileDamageReflectionMultiplier()) {}

  std::int32_t Threshold() const override { return _threshold; }
  ThresholdEncounterState State() const override { return _state; }
  float ProjectileDamageReflectionMultiplier() const { return _projectileDamageReflectionMultiplier; }

  bool TryChangeToActiveState();
  bool TryChangeToResolvedState();
  void TryResolveWeaponProjectileDamage(std::int32_t damage);

 private:
  // Projectile damage lowers this in whatever state the encounter is, down to 0 at least.
  std::int32_t _threshold;
  ThresholdEncounterState _state = ThresholdEncounterState::Default;
  const float _projectileDamageReflectionMultiplier;
};

class WeaponPickup : public Obstacle, public IWeaponPickupData {
 public:
  WeaponPickup(ObstaclePlace place, std::shared_ptr<const IWeaponPickupParameters> parameters);

  WeaponPickupState State() const override { return _state; }
  const IWeaponPickupParameters& Parameters() const override { return *_parameters; }
  std::int32_t CurrentValue() const override { return _currentValue; }

  // Succeeds once and does not look at the current value, so the caller decides when enough hits
  // have landed.
  bool TryResolveState();
  void DecreaseValue(std::int32_t value);

 private:
  WeaponPickupState _state = WeaponPickupState::Active;
  const std::shared_ptr<const IWeaponPickupParameters> _parameters;
  std::int32_t _currentValue = 0;
};

// The list keeps the given order and the map serves lookups by id. The obstacles and the gate
// settings must not be null, since both are dereferenced without a check.
class Level : public ILevel {
 public:
  Level(std::vector<std::shared_ptr<Obstacle>> obstacles, std::string id,
        std::shared_ptr<const IStaticArithmeticGatesSettings> gatesSettings);

  const std::string& Id() const override { return _id; }
  const std::vector<std::shared_ptr<Obstacle>>& Obstacles() const override { return _obstacles; }
  const IStaticArithmeticGatesSettings& ArithmeticGatesSettings() const override { return *_gatesSettings; }
  std::shared_ptr<Obstacle> GetObstacle(std::int32_t instanceId) const override;

 private:
  const std::string _id;
  const std::vector<std::shared_ptr<Obstacle>> _obstacles;
  // Filled once in the constructor. It stays in step with the list because neither the list nor an
  // obstacle's instance id changes afterwards.
  std::unordered_map<std::int32_t, std::shared_ptr<Obstacle>> _byInstanceId;
  const std::shared_ptr<const IStaticArithmeticGatesSettings> _gatesSettings;
};

}  // namespace Zemlo::ArithmeticRun
