#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Vector3.h"
#include "minigames/arithmetic_run/model/GateOperation.h"
#include "minigames/arithmetic_run/model/RunAssets.h"

namespace Engine {
class SpaceBody;
class SpaceTransform;
}  // namespace Engine

// The configuration of the run, as the rest of it sees it. It comes from the files in content/settings/run or from the
// server.
//
// A position on a level is a Vector2: X runs across the lane from 0 (left) to 1 (right), Y along it, in units of
// length.
namespace Zemlo::ArithmeticRun {

enum class ObstacleType : std::int32_t {
  ArithmeticGate,
  ThresholdEncounter,
  DamageOverTimeField,
  Unused,
  BonusBar,
  WeaponPickup,
  Crowd,
};

enum class WeaponPickupMode : std::int32_t { DestroyToCollect, CollectByCollision, DestroyToCollectOrByCollision };

enum class CrowdSpawnPositionsType : std::int32_t { Rectangle, Circle };

class IObstacleMovement {
 public:
  virtual ~IObstacleMovement() = default;
  virtual Vector2 Speed() const = 0;  // per second: widths of the lane, units of length
  virtual bool ActiveOnlyWhenInCamera() const = 0;
  virtual bool MoveWhenPlayerStopped() const = 0;
};

// The settings of one obstacle. Each kind has an interface of its own.
class IObstacleParameters {
 public:
  virtual ~IObstacleParameters() = default;
};

class IArithmeticGateParameters : public IObstacleParameters {
 public:
  // The left side, then the right one.
  virtual std::vector<std::shared_ptr<const IArithmeticGateOperation>> Operations() const = 0;
};

class IThresholdEncounterParameters : public IObstacleParameters {
 public:
  virtual std::int32_t Threshold() const = 0;
  virtual float ProjectileDamageReflectionMultiplier() const = 0;
};

class IDamageOverTimeFieldParameters : public IObstacleParameters {
 public:
  virtual std::int32_t DamagePerSecond() const = 0;
  virtual std::int32_t SlowPercentage() const = 0;
};

class IWeaponPickupParameters : public IObstacleParameters {
 public:
  virtual std::int32_t WeaponId() const = 0;
  virtual ArithmeticRun::WeaponPickupMode WeaponPickupMode() const = 0;
  virtual std::int32_t Value() const = 0;  // hits that free the weapon
};

// Chooses where the characters of a crowd stand, relative to the crowd.
class ISpawnPositionsStrategy {
 public:
  virtual ~ISpawnPositionsStrategy() = default;
  // Returns fewer positions if there is no room for more.
  virtual std::vector<Vector3> GetPositions(std::int32_t amount, float minDistance,
                                            std::int32_t maxTriesPerPosition) const = 0;
};

class ICrowdParameters : public IObstacleParameters {
 public:
  virtual std::int32_t CrowdAmount() const = 0;
  virtual float MinSpawnDistanceBetweenCharacters() const = 0;
  virtual const ISpawnPositionsStrategy& SpawnPositionsStrategy() const = 0;
  virtual std::int32_t CrowdCharacterHealth() const = 0;
};

class IBonusBarParameters : public IObstacleParameters {
 public:
  class IBonusBatBonusConfig {
   public:
    virtual ~IBonusBatBonusConfig() = default;
    virtual float Percentage() const = 0;
    virtual std::int32_t Value() const = 0;
    virtual const std::string& ColorHex() const = 0;
  };
  virtual bool Bouncing() const = 0;
  virtual float AnimationTime() const = 0;
  virtual std::vector<std::shared_ptr<const IBonusBatBonusConfig>> Bonuses() const = 0;
};

// An obstacle that a level places.
class IObstacleSpawnData {
 public:
  virtual ~IObstacleSpawnData() = default;
  virtual std::int32_t ObstacleConfigId() const = 0;
  virtual Vector2 SpawnPosition() const = 0;
  virtual std::shared_ptr<const IObstacleMovement> BaseMovement() const = 0;  // null if it does not move
  virtual std::shared_ptr<const IObstacleParameters> Parameters() const = 0;  // may be null
};

class IStaticPlayer {
 public:
  virtual ~IStaticPlayer() = default;
  virtual Vector2 SpawnPosition() const = 0;
  virtual float MaxSpeed() const = 0;
  virtual std::int32_t InitialScore() const = 0;
  virtual float Acceleration() const = 0;
  virtual float Deceleration() const = 0;
  virtual std::shared_ptr<ITemplateAsset> Asset() const = 0;
  virtual std::int32_t InitialWeaponId() const = 0;         // -1: none
  virtual std::int32_t ArmyMaxSize() const = 0;             // units shown at most
  virtual std::int32_t ArmySpawnUnitThreshold() const = 0;  // points of score for each unit
  virtual std::int32_t MaxPlayerScore() const = 0;          // -1: unlimited
  virtual bool CrowdBehindDamagePlayer() const = 0;
};

class IStaticArithmeticGatesSettings {
 public:
  virtual ~IStaticArithmeticGatesSettings() = default;
  virtual float GetProjectileDamageMultiplier(ArithmeticGateOperationType type) const = 0;
};

class IStaticLevel {
 public:
  virtual ~IStaticLevel() = default;
  virtual const std::string& Id() const = 0;
  virtual std::int32_t Length() const = 0;
  virtual std::int32_t Width() const = 0;
  virtual float FinishLineDistanceOffset() const = 0;  // the finish line lies this far before the end
  virtual std::vector<std::shared_ptr<const IObstacleSpawnData>> Obstacles() const = 0;
  virtual std::shared_ptr<const IStaticPlayer> Player() const = 0;
  virtual bool ShowScore() const = 0;
  virtual bool ContinueMovementAfterLevelFinished() const = 0;
  virtual std::shared_ptr<const IStaticArithmeticGatesSettings> ArithmeticGatesSettings() const = 0;
};

// A kind of obstacle.
class IStaticObstacle {
 public:
  virtual ~IStaticObstacle() = default;
  virtual std::int32_t Id() const = 0;
  virtual ObstacleType Type() const = 0;
  virtual std::shared_ptr<ITemplateAsset> Asset() const = 0;
};

class IStaticWeapon {
 public:
  virtual ~IStaticWeapon() = default;
  virtual std::int32_t Id() const = 0;
  virtual SceneObject* WeaponTemplate() const = 0;
  virtual std::int32_t WeaponProjectileId() const = 0;
  virtual bool OnlyOneInstance() const = 0;
  virtual std::int32_t ArmyWeaponsEveryXUnit() const = 0;  // one unit in this many carries it
  virtual std::int32_t ArmyWeaponsMax() const = 0;         // -1: unlimited
};

class IStaticWeapons {
 public:
  virtual ~IStaticWeapons() = default;
  virtual const IStaticWeapon* GetConfig(std::int32_t weaponId) const = 0;  // null if there is none
};

class IStaticWeaponProjectile {
 public:
  virtual ~IStaticWeaponProjectile() = default;
  virtual SceneObject* WeaponProjectilePrefab() const = 0;
  virtual float SpawnInterval() const = 0;  // seconds between volleys
  virtual std::int32_t ProjectilesPerInterval() const = 0;
  virtual float LifeSpan() const = 0;  // seconds
  virtual Vector2 Speed() const = 0;   // units per second, across and along the lane
  virtual std::int32_t ProjectileDamage() const = 0;
  virtual Vector3 Spread() const = 0;                      // half-widths of the random start offset: across, along, up
  virtual SceneObject* CreateAnimationPrefab() const = 0;  // may be null
  virtual bool CreateProjectileAfterAnimation() const = 0;
  virtual SceneObject* DestroyAnimationPrefab() const = 0;  // may be null
  virtual bool PlayDestroyAnimationOnExpiredLifeSpan() const = 0;
};

class IStaticWeaponsProjectiles {
 public:
  virtual ~IStaticWeaponsProjectiles() = default;
  virtual const IStaticWeaponProjectile* GetConfig(std::int32_t projectileId) const = 0;  // null if there is none
};

// How the surroundings of the lane look.
class IViewData {
 public:
  virtual ~IViewData() = default;
  virtual std::vector<SceneObject*> LevelSidesTemplates() const = 0;
  virtual float SideWidth() const = 0;
  virtual float SideLength() const = 0;
};

// The player in the scene.
class IPlayerView {
 public:
  virtual ~IPlayerView() = default;
  virtual SpaceTransform* Transform() const = 0;
  virtual SpaceBody* Rigidbody() const = 0;
  virtual SpaceTransform* PhysicTransform() const;  // that of the body, unless overridden
};

}  // namespace Zemlo::ArithmeticRun
