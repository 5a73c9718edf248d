/*
 * Holds the levels and obstacles of the run and finds them by id. Constructors reject null
 * entries, so lookups need no such check, and an unknown id gives null. To load a level, the
 * distinct obstacle ids it places go to the preloader, and the result is joined with the loading
 * of the player's template.
 */
#include "minigames/arithmetic_run/model/StaticData.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Format.h"

namespace Zemlo::ArithmeticRun {

StaticLevels::StaticLevels(StaticLevelList levels) : _levels(std::move(levels)) {
  for (const auto& level : _levels) {
    if (level == nullptr) throw std::invalid_argument("a level of the run is missing");
    // The first level with an id wins, while LevelIds() still lists duplicates. The raw pointer
    // stays valid because _levels shares ownership of the level.
    _byId.try_emplace(level->Id(), level.get());
  }
}

std::vector<std::string> StaticLevels::LevelIds() const {
  std::vector<std::string> ids;
  for (const auto& level : _levels) ids.push_back(level->Id());
  return ids;
}

const IStaticLevel* StaticLevels::GetLevel(const std::string& levelId) const {
  const auto level = _byId.find(levelId);
  return level == _byId.end() ? nullptr : level->second;
}

StaticObstacles::StaticObstacles(const StaticObstacleList& obstacles) {
  std::vector<ObjectAssetsLoadConfig> assets;
  for (const auto& obstacle : obstacles) {
    if (obstacle == nullptr) throw std::invalid_argument("an obstacle of the run is missing");
    _obstacles.emplace(obstacle->Id(), obstacle);
    assets.push_back({obstacle->Id(), {obstacle->Asset()}});
  }
  // The map above silently skips a repeated id, but `assets` has an entry for every obstacle, so
  // the preloader's constructor is what throws on duplicates.
  _preloader.emplace(assets);
}

const IStaticObstacle* StaticObstacles::GetConfig(std::int32_t obstacleId) const {
  const auto obstacle = _obstacles.find(obstacleId);
  return obstacle == _obstacles.end() ? nullptr : obstacle->second.get();
}

Promise<> StaticObstacles::LoadLevelAssets(const IStaticLevel& level) const {
  std::vector<std::int32_t> ids;
  for (const auto& obstacle : level.Obstacles()) {
    const std::int32_t id = obstacle->ObstacleConfigId();
    // Obstacles that place the ids 3, 5, 3 give the list 3, 5, in order of first appearance.
    if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
  }
  return _preloader->LoadAssets(ids);
}

namespace Model {

StaticData::StaticData(StaticLevelList levels, const StaticObstacleList& obstacles,
                       std::shared_ptr<const IStaticWeapons> weapons,
                       std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles)
    : _levels(std::move(levels)),
      _obstacles(obstacles),
      _weapons(std::move(weapons)),
      _weaponsProjectiles(std::move(weaponsProjectiles)) {}

// The level must have a player with an asset, since neither pointer is checked. An obstacle id
// without a config throws from here instead of rejecting the promise.
Promise<> StaticData::LoadLevelAssets(const IStaticLevel& level) const {
  const std::shared_ptr<ITemplateAsset> player = level.Player()->Asset();
  // The promise keeps the player's asset until it is loaded.
  return WhenAll({player->Load().Finally([player] {}), _obstacles.LoadLevelAssets(level)});
}

}  // namespace Model

}  // namespace Zemlo::ArithmeticRun
