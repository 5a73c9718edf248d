/*
 * Binds the settings records of the run to their data keys and answers the lookups the run makes
 * in them. The strings given to Member are the keys in the data, so changing one breaks files
 * already written with it, while a C++ field can be renamed freely. The records nest:
 * ArithmeticRunDataObject holds the shared tables and the view data, StaticLevel its player, gates
 * and obstacles. Templates are stored as plain names and looked up only when an accessor calls
 * TemplateName::Find, so parsing a record needs no template to be present.
 */
#include "minigames/arithmetic_run/model/StaticRecords.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/template/Templates.h"

namespace Zemlo::ArithmeticRun {

TYPE(StaticPlayer, void) {
  Member("_spawnPosition", &StaticPlayer::_spawnPosition);
  Member("_speed", &StaticPlayer::_speed);
  Member("_initialScore", &StaticPlayer::_initialScore);
  Member("_acceleration", &StaticPlayer::_acceleration);
  Member("_deceleration", &StaticPlayer::_deceleration);
  Member("_showScore", &StaticPlayer::_showScore);
  Member("_continueMovementAfterLevelFinished", &StaticPlayer::_continueMovementAfterLevelFinished);
  Member("_playerConfig", &StaticPlayer::_playerConfig);
  Member("_initialWeaponId", &StaticPlayer::_initialWeaponId);
  Member("_armyMaxSize", &StaticPlayer::_armyMaxSize);
  Member("_armySpawnUnitThreshold", &StaticPlayer::_armySpawnUnitThreshold);
  Member("_maxPlayerScore", &StaticPlayer::_maxPlayerScore);
  Member("_crowdBehindDamagePlayer", &StaticPlayer::_crowdBehindDamagePlayer);
}
// A qualified name such as StaticArithmeticGatesSettings::Config cannot form one identifier, so
// the name of the type is passed separately.
TYPE_AS(GatesSettingsConfigType, StaticArithmeticGatesSettings::Config, void) {
  Member("_type", &StaticArithmeticGatesSettings::Config::_type);
  Member("_projectileDamageMultiplier", &StaticArithmeticGatesSettings::Config::_projectileDamageMultiplier);
}
TYPE(StaticArithmeticGatesSettings, void) {
  Member("_configs", &StaticArithmeticGatesSettings::_configs);
}
TYPE(ObstacleSpawnData, void) {
  Member("_obstacleId", &ObstacleSpawnData::_obstacleId);
  Member("_spawnPosition", &ObstacleSpawnData::_spawnPosition);
  Member("_isMoving", &ObstacleSpawnData::_isMoving);
  Member("_obstacleMovement", &ObstacleSpawnData::_obstacleMovement);
  Member("_parameters", &ObstacleSpawnData::_parameters);
}
TYPE(StaticLevel, void) {
  // Inherited from IdentifiableDataAsset, which is why its key lacks the underscore that the
  // level's own fields have.
  Member("ObjectGUID", &StaticLevel::ObjectGUID);
  Member("_length", &StaticLevel::_length);
  Member("_width", &StaticLevel::_width);
  Member("_finishLineDistanceOffset", &StaticLevel::_finishLineDistanceOffset);
  Member("_arithmeticGatesSettings", &StaticLevel::_arithmeticGatesSettings);
  Member("_obstacles", &StaticLevel::_obstacles);
  Member("_staticPlayer", &StaticLevel::_staticPlayer);
}
TYPE(StaticObstacle, void) {
  Member("_id", &StaticObstacle::_id);
  Member("_type", &StaticObstacle::_type);
  Member("_template", &StaticObstacle::_template);
}
TYPE(StaticObstaclesData, void) {
  // This list sits inside another field called _obstacles in StaticDataConfig, so the data has the
  // key twice, one level below the other.
  Member("_obstacles", &StaticObstaclesData::_obstacles);
}
TYPE(StaticWeapon, void) {
  Member("_id", &StaticWeapon::_id);
  Member("_weaponTemplate", &StaticWeapon::_weaponTemplate);
  Member("_weaponProjectileId", &StaticWeapon::_weaponProjectileId);
  Member("_onlyOneInstance", &StaticWeapon::_onlyOneInstance);
  Member("_armyWeaponsEveryXUnit", &StaticWeapon::_armyWeaponsEveryXUnit);
  Member("_armyWeaponsMax", &StaticWeapon::_armyWeaponsMax);
}
TYPE(StaticWeapons, void) {
  Member("_weapons", &StaticWeapons::_weapons);
}
TYPE(StaticWeaponProjectile, void) {
  Member("_id", &StaticWeaponProjectile::_id);
  Member("_weaponProjectileTemplate", &StaticWeaponProjectile::_weaponProjectileTemplate);
  Member("_speed", &StaticWeaponProjectile::_speed);
  Member("_projectileDamage", &StaticWeaponProjectile::_projectileDamage);
  Member("_spawnInterval", &StaticWeaponProjectile::_spawnInterval);
  Member("_projectilesPerInterval", &StaticWeaponProjectile::_projectilesPerInterval);
  Member("_lifeSpan", &StaticWeaponProjectile::_lifeSpan);
  Member("_spread", &StaticWeaponProjectile::_spread);
  Member("_createAnimationPrefab", &StaticWeaponProjectile::_createAnimationPrefab);
  Member("_createProjectileAfterAnimation", &StaticWeaponProjectile::_createProjectileAfterAnimation);
  Member("_destroyAnimationPrefab", &StaticWeaponProjectile::_destroyAnimationPrefab);
  Member("_playDestroyAnimationOnExpiredLifeSpan", &StaticWeaponProjectile::_playDestroyAnimationOnExpiredLifeSpan);
}
TYPE(StaticWeaponsProjectiles, void) {
  Member("_projectiles", &StaticWeaponsProjectiles::_projectiles);
}
TYPE(StaticDataConfig, void) {
  Member("_obstacles", &StaticDataConfig::_obstacles);
  Member("_weapons", &StaticDataConfig::_weapons);
  Member("_weaponsProjectiles", &StaticDataConfig::_weaponsProjectiles);
}
TYPE(ViewData, void) {
  Member("_levelSidesTemplates", &ViewData::_levelSidesTemplates);
  Member("_sideWidth", &ViewData::_sideWidth);
  Member("_sideLength", &ViewData::_sideLength);
}
TYPE(ArithmeticRunDataObject, void) {
  Member("_staticData", &ArithmeticRunDataObject::_staticData);
  Member("_viewData", &ArithmeticRunDataObject::_viewData);
}

SceneObject* TemplateName::Find() const {
  // Templates::Get returns a reference, so a null result can only mean an empty name.
  return Name.empty() ? nullptr : &Templates::Get(Name);
}
bool ParseText(std::string_view text, TemplateName& value) {
  // Any text is accepted, which is why this cannot fail. A name without a template comes to light
  // only in Find.
  value.Name = text;
  return true;
}
std::string WriteText(const TemplateName& value) {
  return value.Name;
}

std::shared_ptr<ITemplateAsset> StaticPlayer::Asset() const {
  // Makes a new asset on each call, unlike StaticObstacle::Asset, which keeps its first one. With
  // an empty name the asset is built around null.
  return std::make_shared<LocalAsset<SceneObject>>(_playerConfig.Find());
}

float StaticArithmeticGatesSettings::GetProjectileDamageMultiplier(ArithmeticGateOperationType type) const {
  // The first entry of the type wins; later duplicates have no effect. With a single entry of 0.5
  // for Addition, Addition gives 0.5 and any other type gives 1, which leaves a product unchanged.
  const auto config = std::ranges::find(_configs, type, &Config::_type);
  return config == _configs.end() ? 1 : config->_projectileDamageMultiplier;
}

std::shared_ptr<const IObstacleMovement> ObstacleSpawnData::BaseMovement() const {
  // The movement record exists for standing obstacles too, so the flag decides, and null tells the
  // caller that the obstacle stands still.
  return _isMoving ? _obstacleMovement : nullptr;
}

std::vector<std::shared_ptr<const IObstacleSpawnData>> StaticLevel::Obstacles() const {
  // A vector of pointers to the concrete type does not convert to one of interface pointers, so a
  // new vector is built. It shares the obstacles and does not copy them.
  return {_obstacles.begin(), _obstacles.end()};
}

std::shared_ptr<ITemplateAsset> StaticObstacle::Asset() const {
  // The template is looked up on the first call only. If Find throws, _asset stays null and the
  // next call tries again.
  if (_asset == nullptr) _asset = std::make_shared<LocalAsset<SceneObject>>(_template.Find());
  return _asset;
}

const IStaticWeapon* StaticWeapons::GetConfig(std::int32_t weaponId) const {
  const auto weapon = std::ranges::find(_weapons, weaponId, &StaticWeapon::Id);
  // Points into _weapons, so the result is valid only while this object lives and the vector is
  // not changed. An unknown id gives null.
  return weapon == _weapons.end() ? nullptr : &*weapon;
}

const IStaticWeaponProjectile* StaticWeaponsProjectiles::GetConfig(std::int32_t projectileId) const {
  // The search is linear and stops at the first projectile with the id. The result points into
  // _projectiles under the same lifetime rule as in StaticWeapons::GetConfig.
  const auto projectile = std::ranges::find(_projectiles, projectileId, &StaticWeaponProjectile::Id);
  return projectile == _projectiles.end() ? nullptr : &*projectile;
}

std::vector<std::shared_ptr<const IStaticObstacle>> StaticDataConfig::Obstacles() const {
  // The first _obstacles is the wrapper record, the second the list inside it.
  return {_obstacles._obstacles.begin(), _obstacles._obstacles.end()};
}

std::vector<SceneObject*> ViewData::LevelSidesTemplates() const {
  std::vector<SceneObject*> templates;
  for (const TemplateName& name : _levelSidesTemplates) {
    // Entries with an empty name are dropped, so the result can be shorter than the list and its
    // indexes need not match.
    if (SceneObject* found = name.Find()) templates.push_back(found);
  }
  return templates;
}

}  // namespace Zemlo::ArithmeticRun
