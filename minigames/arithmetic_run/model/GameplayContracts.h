#pragma once

#include "engine/math/Color.h"
#include "framework/core/IEventData.h"
#include "framework/core/WeakEvent.h"
#include "minigames/arithmetic_run/model/StaticContracts.h"

// The state of the level that is played, as views and controllers see it.
namespace Zemlo::ArithmeticRun {

enum class LevelResult : std::int32_t { Undecided, Victory, Defeat };
enum class ArithmeticGateState : std::int32_t { Default, LeftChosen, RightChosen };
enum class ThresholdEncounterState : std::int32_t { Default, Active, Resolved };
enum class WeaponPickupState : std::int32_t { Active = 1, Resolved = 2 };
enum class ArmyUnitState : std::int32_t { Idle, Run, Shoot, Dead };

namespace Gameplay {

class IPlayer {
 public:
  virtual ~IPlayer() = default;
  virtual float Radius() const = 0;  // keeps the player away from the edges of the lane
  virtual void SetRadius(float radius) = 0;
  virtual Vector2 Speed() const = 0;
  virtual void SetSpeed(Vector2 speed) = 0;
  virtual float MaxSpeedModifier() const = 0;
  virtual void SetMaxSpeedModifier(float modifier) = 0;
  virtual Vector2 LevelPosition() const = 0;
  virtual void SetLevelPosition(Vector2 position) = 0;
  virtual std::int32_t Score() const = 0;  // the size of the army
  virtual void SetScore(std::int32_t score) = 0;
  virtual std::int32_t WeaponId() const = 0;
  virtual void SetWeaponId(std::int32_t weaponId) = 0;
  virtual IWeakObservable<std::int32_t>& ChangedWeaponId() = 0;
  virtual std::int32_t ArmyMaxSize() const = 0;
  virtual std::int32_t ArmySpawnUnitThreshold() const = 0;
  virtual bool IsWeaponEquipped() const = 0;
};

}  // namespace Gameplay

class ILevelStateData {
 public:
  virtual ~ILevelStateData() = default;
  virtual LevelResult Result() const = 0;
  virtual bool IsStarted() const = 0;
  virtual bool IsFinished() const = 0;
};

class ILevelState : public ILevelStateData {
 public:
  // Both return false if that has happened before.
  virtual bool TryStartLevel() = 0;
  virtual bool TryFinishLevel(bool victory) = 0;
};

class IObstacleData {
 public:
  virtual ~IObstacleData() = default;
  virtual Vector2 LevelPosition() const = 0;
  virtual std::int32_t StaticId() const = 0;
  virtual std::int32_t InstanceId() const = 0;            // 1, 2, 3... in the order of the level's file
  virtual const IObstacleMovement* Movement() const = 0;  // null if it does not move
};

class IArithmeticGateData : public virtual IObstacleData {
 public:
  virtual ArithmeticGateState State() const = 0;
  // The left side, then the right one.
  virtual const std::vector<std::shared_ptr<const IArithmeticGateOperation>>& Operations() const = 0;
  virtual IWeakObservable<>& OperationsChangedEvent() = 0;
};

class IBonusBarBonus {
 public:
  virtual ~IBonusBarBonus() = default;
  virtual float Min() const = 0;
  virtual float Max() const = 0;
  virtual std::int32_t Value() const = 0;
  virtual Engine::Color Color() const = 0;
};

class IBonusBarData : public virtual IObstacleData {
 public:
  virtual bool IsStarted() const = 0;
  virtual std::int32_t SelectedIndex() const = 0;  // -1: none yet
  virtual bool Bouncing() const = 0;
  virtual float AnimationTime() const = 0;
  virtual const std::vector<std::shared_ptr<const IBonusBarBonus>>& Bonuses() const = 0;
};

class ICrowdCharacterData {
 public:
  virtual ~ICrowdCharacterData() = default;
  virtual std::int32_t CrowdCharacterHealth() const = 0;
  virtual Vector3 SpawnPosition() const = 0;  // relative to the crowd
  virtual void ApplyDamage(std::int32_t damage) = 0;
  virtual bool IsDead() const = 0;
};

class ICrowdData : public virtual IObstacleData {
 public:
  virtual const ICrowdParameters& Parameters() const = 0;
  virtual const std::vector<std::shared_ptr<ICrowdCharacterData>>& CrowdCharacters() const = 0;
};

class IDamageOverTimeFieldData : public virtual IObstacleData {
 public:
  virtual std::int32_t DamagePerSecond() const = 0;
  virtual std::int32_t SlowPercentage() const = 0;
};

class IThresholdEncounterData : public virtual IObstacleData {
 public:
  virtual std::int32_t Threshold() const = 0;  // units that it costs to pass
  virtual ThresholdEncounterState State() const = 0;
};

class IWeaponPickupData : public virtual IObstacleData {
 public:
  virtual WeaponPickupState State() const = 0;
  virtual const IWeaponPickupParameters& Parameters() const = 0;
  virtual std::int32_t CurrentValue() const = 0;  // hits still needed
};

class Obstacle;

class ILevel {
 public:
  virtual ~ILevel() = default;
  virtual const std::string& Id() const = 0;
  virtual const std::vector<std::shared_ptr<Obstacle>>& Obstacles() const = 0;
  virtual const IStaticArithmeticGatesSettings& ArithmeticGatesSettings() const = 0;
  virtual std::shared_ptr<Obstacle> GetObstacle(std::int32_t instanceId) const = 0;  // null if there is none
};

// Everything about one play-through of a level.
class IData {
 public:
  virtual ~IData() = default;
  virtual const std::shared_ptr<Gameplay::IPlayer>& Player() const = 0;
  virtual const std::shared_ptr<ILevel>& Level() const = 0;
  virtual const std::shared_ptr<ILevelState>& LevelState() const = 0;
};

// --- Records that controllers pass on

struct PlayerScoreChanged {
  PlayerScoreChanged(std::int32_t current, std::int32_t previous, float animationDuration)
      : CurrentScore(current),
        PreviousScore(previous),
        AnimationDuration(animationDuration),
        Animate(animationDuration != 0) {}

  std::int32_t CurrentScore;
  std::int32_t PreviousScore;
  float AnimationDuration;  // seconds
  bool Animate;
};

// Valid only during the call that receives it.
struct EncounterActiveStateChangedData {
  bool State = false;          // true while an encounter holds the player
  Ref<SpaceTransform> Target;  // what the army moves towards, or null
};

struct ArithmeticGateCollectedEvent : IEventData {
  explicit ArithmeticGateCollectedEvent(std::shared_ptr<const IArithmeticGateOperation> operation)
      : GateOperation(std::move(operation)) {}

  const std::shared_ptr<const IArithmeticGateOperation> GateOperation;
};

struct LevelResultData {
  LevelResult Result = LevelResult::Undecided;
  std::int32_t Score = 0;
};

}  // namespace Zemlo::ArithmeticRun
