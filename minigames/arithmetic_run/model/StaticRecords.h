/*
 * Holds the settings of the run in plain fields and offers them through the interfaces that the
 * run works with. Each class with private fields befriends a struct named after it with Type at
 * the end, through which the TYPE block in the source file reaches those fields. Nested records
 * are mostly held by shared pointers, so a caller can keep one alive on its own, whereas weapons
 * and projectiles are handed out as raw pointers into their tables. The initial values of the
 * fields are what a record has before data is read into it.
 */
#pragma once

#include <string>
#include <string_view>

#include "minigames/arithmetic_run/model/StaticObstacleParameters.h"

// The levels and objects of the run as the files in content/settings/run describe them.
namespace Zemlo::ArithmeticRun {

// The name of a template in content/templates.
struct TemplateName {
  // Empty means that no template is set.
  std::string Name;

  // Returns null if there is no name. Throws if there is no such template.
  SceneObject* Find() const;
};
// Stores the text as it is, without looking the template up, and returns true in every case.
bool ParseText(std::string_view text, TemplateName& value);
// The inverse of ParseText: the name comes back unchanged, and an empty one stays empty.
std::string WriteText(const TemplateName& value);

// Base class of data that is found by a unique id.
struct IdentifiableDataAsset {
  // StaticLevel returns this as its Id.
  std::string ObjectGUID;
};

class StaticPlayer : public IStaticPlayer {
 public:
  Vector2 SpawnPosition() const override { return _spawnPosition; }
  // The field and its data key are called _speed, but the run receives the value as the maximum
  // speed.
  float MaxSpeed() const override { return _speed; }
  std::int32_t InitialScore() const override { return _initialScore; }
  float Acceleration() const override { return _acceleration; }
  float Deceleration() const override { return _deceleration; }
  // Looks the template up on every call and wraps it in a new asset, so keep the result if the
  // same asset is needed again.
  std::shared_ptr<ITemplateAsset> Asset() const override;
  std::int32_t InitialWeaponId() const override { return _initialWeaponId; }
  std::int32_t ArmyMaxSize() const override { return _armyMaxSize; }
  std::int32_t ArmySpawnUnitThreshold() const override { return _armySpawnUnitThreshold; }
  std::int32_t MaxPlayerScore() const override { return _maxPlayerScore; }
  bool CrowdBehindDamagePlayer() const override { return _crowdBehindDamagePlayer; }

  // Not part of IStaticPlayer. This and the next getter are read by StaticLevel, which offers both
  // values as its own.
  bool ShowScore() const { return _showScore; }
  bool ContinueMovementAfterLevelFinished() const { return _continueMovementAfterLevelFinished; }

 private:
  friend struct StaticPlayerType;

  Vector2 _spawnPosition;
  float _speed = 0;
  std::int32_t _initialScore = 0;
  float _acceleration = 0;
  float _deceleration = 0;
  bool _showScore = true;
  bool _continueMovementAfterLevelFinished = true;
  TemplateName _playerConfig;
  // StaticWeapons::GetConfig returns null for -1 unless a weapon with that id is listed.
  std::int32_t _initialWeaponId = -1;
  std::int32_t _armyMaxSize = 100;
  std::int32_t _armySpawnUnitThreshold = 1;
  std::int32_t _maxPlayerScore = -1;
  bool _crowdBehindDamagePlayer = false;
};

// Multipliers for projectile damage by the operation of a gate. Types without an entry count as 1,
// so the list needs to name only the exceptions.
class StaticArithmeticGatesSettings : public IStaticArithmeticGatesSettings {
 public:
  struct Config {
    ArithmeticGateOperationType _type = ArithmeticGateOperationType::Addition;
    float _projectileDamageMultiplier = 1;
  };
  float GetProjectileDamageMultiplier(ArithmeticGateOperationType type) const override;

 private:
  friend struct StaticArithmeticGatesSettingsType;
  // Searched from the front, so the order matters if a type occurs twice.
  std::vector<Config> _configs;
};

// One obstacle placed in a level. It refers to its StaticObstacle by id only, so the same obstacle
// can be placed many times with different positions, movements and parameters.
class ObstacleSpawnData : public IObstacleSpawnData {
 public:
  std::int32_t ObstacleConfigId() const override { return _obstacleId; }
  Vector2 SpawnPosition() const override { return _spawnPosition; }
  // Null unless _isMoving is set, whatever _obstacleMovement holds.
  std::shared_ptr<const IObstacleMovement> BaseMovement() const override;
  std::shared_ptr<const IObstacleParameters> Parameters() const override { return _parameters.Parameters(); }

 private:
  friend struct ObstacleSpawnDataType;

  std::int32_t _obstacleId = 0;
  Vector2 _spawnPosition;
  bool _isMoving = false;
  // Never null in a new record, so its presence says nothing about whether the obstacle moves.
  std::shared_ptr<Static::ObstacleMovement> _obstacleMovement = std::make_shared<Static::ObstacleMovement>();
  Static::ObstacleParameters _parameters;
};

// A level: content/settings/run/levels/<name>.json.
class StaticLevel : public IStaticLevel, public IdentifiableDataAsset {
 public:
  const std::string& Id() const override { return ObjectGUID; }
  std::int32_t Length() const override { return _length; }
  std::int32_t Width() const override { return _width; }
  float FinishLineDistanceOffset() const override { return _finishLineDistanceOffset; }
  // Builds a new vector on each call, so take it once before a loop instead of calling this for
  // each index.
  std::vector<std::shared_ptr<const IObstacleSpawnData>> Obstacles() const override;
  std::shared_ptr<const IStaticPlayer> Player() const override { return _staticPlayer; }
  // The score and movement flags are stored with the player but asked of the level. These getters
  // and PlayerSpawnPosition dereference _staticPlayer, so it must not be null.
  bool ShowScore() const override { return _staticPlayer->ShowScore(); }
  bool ContinueMovementAfterLevelFinished() const override {
    return _staticPlayer->ContinueMovementAfterLevelFinished();
  }
  std::shared_ptr<const IStaticArithmeticGatesSettings> ArithmeticGatesSettings() const override {
    return _arithmeticGatesSettings;
  }
  Vector2 PlayerSpawnPosition() const { return _staticPlayer->SpawnPosition(); }

 private:
  friend struct StaticLevelType;

  std::int32_t _length = 0;
  std::int32_t _width = 0;
  float _finishLineDistanceOffset = 0;
  // Starts with an empty settings object, which yields a multiplier of 1 for every type, so a new
  // level works without gate settings.
  std::shared_ptr<StaticArithmeticGatesSettings> _arithmeticGatesSettings =
      std::make_shared<StaticArithmeticGatesSettings>();
  std::vector<std::shared_ptr<ObstacleSpawnData>> _obstacles;
  // Created together with the level, so the getters that forward to it have a player from the
  // start.
  std::shared_ptr<StaticPlayer> _staticPlayer = std::make_shared<StaticPlayer>();
};

// A kind of obstacle that levels place by its id. Its asset is created on first use and then
// shared by all callers.
class StaticObstacle : public IStaticObstacle {
 public:
  std::int32_t Id() const override { return _id; }
  ObstacleType Type() const override { return _type; }
  std::shared_ptr<ITemplateAsset> Asset() const override;

 private:
  friend struct StaticObstacleType;

  std::int32_t _id = 0;
  ObstacleType _type = ObstacleType::ArithmeticGate;
  TemplateName _template;
  // Filled by the const method Asset, hence mutable. Once set it is not renewed, even if _template
  // changes later.
  mutable std::shared_ptr<ITemplateAsset> _asset;
};

// Wraps the list because the data nests it in an object of its own.
struct StaticObstaclesData {
  // Held by pointer, so the lists that StaticDataConfig::Obstacles returns share these objects and
  // with them the cached assets.
  std::vector<std::shared_ptr<StaticObstacle>> _obstacles;
};

// A weapon, linked to its projectile by _weaponProjectileId, which is an id for
// StaticWeaponsProjectiles::GetConfig and not an index.
class StaticWeapon : public IStaticWeapon {
 public:
  std::int32_t Id() const override { return _id; }
  // Looked up by name on each call; null if the name is empty.
  SceneObject* WeaponTemplate() const override { return _weaponTemplate.Find(); }
  std::int32_t WeaponProjectileId() const override { return _weaponProjectileId; }
  bool OnlyOneInstance() const override { return _onlyOneInstance; }
  std::int32_t ArmyWeaponsEveryXUnit() const override { return _armyWeaponsEveryXUnit; }
  std::int32_t ArmyWeaponsMax() const override { return _armyWeaponsMax; }

 private:
  friend struct StaticWeaponType;

  std::int32_t _id = 0;
  TemplateName _weaponTemplate;
  std::int32_t _weaponProjectileId = 0;
  bool _onlyOneInstance = true;
  std::int32_t _armyWeaponsEveryXUnit = 1;
  std::int32_t _armyWeaponsMax = -1;
};

class StaticWeapons : public IStaticWeapons {
 public:
  // Returns null for an unknown id. The caller does not own the result.
  const IStaticWeapon* GetConfig(std::int32_t weaponId) const override;

 private:
  friend struct StaticWeaponsType;
  // Stored by value, so growing or replacing the vector invalidates pointers that GetConfig has
  // returned.
  std::vector<StaticWeapon> _weapons;
};

class StaticWeaponProjectile : public IStaticWeaponProjectile {
 public:
  // Not an override, unlike StaticWeapon::Id: it serves the search in
  // StaticWeaponsProjectiles::GetConfig.
  std::int32_t Id() const { return _id; }
  SceneObject* WeaponProjectilePrefab() const override { return _weaponProjectileTemplate.Find(); }
  float SpawnInterval() const override { return _spawnInterval; }
  std::int32_t ProjectilesPerInterval() const override { return _projectilesPerInterval; }
  float LifeSpan() const override { return _lifeSpan; }
  Vector2 Speed() const override { return _speed; }
  std::int32_t ProjectileDamage() const override { return _projectileDamage; }
  Vector3 Spread() const override { return _spread; }
  // Null if no animation is named. The same holds for DestroyAnimationPrefab.
  SceneObject* CreateAnimationPrefab() const override { return _createAnimationPrefab.Find(); }
  bool CreateProjectileAfterAnimation() const override { return _createProjectileAfterAnimation; }
  SceneObject* DestroyAnimationPrefab() const override { return _destroyAnimationPrefab.Find(); }
  bool PlayDestroyAnimationOnExpiredLifeSpan() const override { return _playDestroyAnimationOnExpiredLifeSpan; }

 private:
  friend struct StaticWeaponProjectileType;

  std::int32_t _id = 0;
  TemplateName _weaponProjectileTemplate;
  // A vector, whereas the speed of StaticPlayer is a single number.
  Vector2 _speed;
  std::int32_t _projectileDamage = 0;
  float _spawnInterval = 0;
  std::int32_t _projectilesPerInterval = 1;  // 1 to 20
  float _lifeSpan = 0;                       // 0 to 20
  Vector3 _spread;
  TemplateName _createAnimationPrefab;
  bool _createProjectileAfterAnimation = false;
  TemplateName _destroyAnimationPrefab;
  bool _playDestroyAnimationOnExpiredLifeSpan = false;
};

// The table of projectiles, searched by id in the same way as StaticWeapons.
class StaticWeaponsProjectiles : public IStaticWeaponsProjectiles {
 public:
  const IStaticWeaponProjectile* GetConfig(std::int32_t projectileId) const override;

 private:
  friend struct StaticWeaponsProjectilesType;
  std::vector<StaticWeaponProjectile> _projectiles;
};

// The tables that levels refer to by id: a level names obstacles and a first weapon, and a weapon
// names its projectile.
class StaticDataConfig {
 public:
  std::vector<std::shared_ptr<const IStaticObstacle>> Obstacles() const;
  // Shares ownership of the table. Hold this pointer for as long as a weapon obtained from its
  // GetConfig is in use.
  std::shared_ptr<const IStaticWeapons> Weapons() const { return _weapons; }
  std::shared_ptr<const IStaticWeaponsProjectiles> WeaponsProjectiles() const { return _weaponsProjectiles; }

 private:
  friend struct StaticDataConfigType;

  // Held by value, unlike the two tables below, because only the list inside it is handed out.
  StaticObstaclesData _obstacles;
  std::shared_ptr<StaticWeapons> _weapons = std::make_shared<StaticWeapons>();
  std::shared_ptr<StaticWeaponsProjectiles> _weaponsProjectiles = std::make_shared<StaticWeaponsProjectiles>();
};

// The look of the sides of the level: the templates to choose from and the size of a side.
class ViewData : public IViewData {
 public:
  // Resolves the names anew on each call and leaves out empty ones.
  std::vector<SceneObject*> LevelSidesTemplates() const override;
  float SideWidth() const override { return _sideWidth; }
  float SideLength() const override { return _sideLength; }

 private:
  friend struct ViewDataType;

  std::vector<TemplateName> _levelSidesTemplates;
  float _sideWidth = 10;
  float _sideLength = 14;
};

// What all levels share: content/settings/run/DataObject.json.
struct ArithmeticRunDataObject {
  StaticDataConfig _staticData;
  std::shared_ptr<ArithmeticRun::ViewData> _viewData = std::make_shared<ArithmeticRun::ViewData>();
};

}  // namespace Zemlo::ArithmeticRun
