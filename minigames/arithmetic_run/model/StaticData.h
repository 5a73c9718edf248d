#pragma once

#include <map>
#include <optional>
#include <string_view>
#include <unordered_map>

#include "minigames/arithmetic_run/model/StaticContracts.h"

namespace Zemlo::ArithmeticRun {

using StaticLevelList = std::vector<std::shared_ptr<const IStaticLevel>>;
using StaticObstacleList = std::vector<std::shared_ptr<const IStaticObstacle>>;

class StaticLevels {
 public:
  explicit StaticLevels(StaticLevelList levels);

  std::vector<std::string> LevelIds() const;
  // Returns the first level with this id, or null.
  const IStaticLevel* GetLevel(const std::string& levelId) const;

 private:
  const StaticLevelList _levels;
  std::unordered_map<std::string, const IStaticLevel*> _byId;
};

class StaticObstacles {
 public:
  // Throws if two of them have the same id.
  explicit StaticObstacles(const StaticObstacleList& obstacles);

  const IStaticObstacle* GetConfig(std::int32_t obstacleId) const;  // null if there is none
  // Loads the templates of the obstacles that the level places.
  Promise<> LoadLevelAssets(const IStaticLevel& level) const;

 private:
  std::map<std::int32_t, std::shared_ptr<const IStaticObstacle>> _obstacles;
  std::optional<ObjectAssetsPreloader> _preloader;
};

class IStaticData {
 public:
  virtual ~IStaticData() = default;
  virtual const StaticLevels& Levels() const = 0;
  virtual const StaticObstacles& Obstacles() const = 0;
  virtual const IStaticWeapons& Weapons() const = 0;
  virtual const IStaticWeaponsProjectiles& WeaponsProjectiles() const = 0;
};

namespace Model {

// The configuration that the host gave to the run.
class StaticData : public IStaticData {
 public:
  StaticData(StaticLevelList levels, const StaticObstacleList& obstacles, std::shared_ptr<const IStaticWeapons> weapons,
             std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles);

  const StaticLevels& Levels() const override { return _levels; }
  const StaticObstacles& Obstacles() const override { return _obstacles; }
  const IStaticWeapons& Weapons() const override { return *_weapons; }
  const IStaticWeaponsProjectiles& WeaponsProjectiles() const override { return *_weaponsProjectiles; }

  Promise<> LoadLevelAssets(const IStaticLevel& level) const;

 private:
  const StaticLevels _levels;
  const StaticObstacles _obstacles;
  const std::shared_ptr<const IStaticWeapons> _weapons;
  const std::shared_ptr<const IStaticWeaponsProjectiles> _weaponsProjectiles;
};

}  // namespace Model

}  // namespace Zemlo::ArithmeticRun
