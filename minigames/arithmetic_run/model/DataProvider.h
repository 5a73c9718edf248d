#pragma once

#include "minigames/arithmetic_run/model/Gameplay.h"
#include "minigames/arithmetic_run/model/StaticData.h"

namespace Zemlo::ArithmeticRun {

// The configuration of the run and the state of the current level.
class IRoot {
 public:
  virtual ~IRoot() = default;
  virtual const Model::StaticData& StaticData() const = 0;
  virtual const std::shared_ptr<IData>& Data() const = 0;  // null before the first level
};

namespace Model {

class Data : public IData {
 public:
  Data(std::shared_ptr<Gameplay::IPlayer> player, std::shared_ptr<ILevel> level,
       std::shared_ptr<ILevelState> levelState)
      : _player(std::move(player)), _level(std::move(level)), _levelState(std::move(levelState)) {}

  const std::shared_ptr<Gameplay::IPlayer>& Player() const override { return _player; }
  const std::shared_ptr<ILevel>& Level() const override { return _level; }
  const std::shared_ptr<ILevelState>& LevelState() const override { return _levelState; }

 private:
  const std::shared_ptr<Gameplay::IPlayer> _player;
  const std::shared_ptr<ILevel> _level;
  const std::shared_ptr<ILevelState> _levelState;
};

}  // namespace Model

// Makes the obstacles of a level. Invalid settings throw std::invalid_argument or std::out_of_range.
class ObstaclesFactory {
 public:
  explicit ObstaclesFactory(const StaticObstacles& obstacles) : _obstacles(obstacles) {}

  std::vector<std::shared_ptr<Obstacle>> CreateObstacles(
      const std::vector<std::shared_ptr<const IObstacleSpawnData>>& placements) const;
  // Returns null for a kind that no class represents.
  std::shared_ptr<Obstacle> CreateObstacle(std::int32_t instanceId, const IStaticObstacle& entry, Vector2 spawnPosition,
                                           const std::shared_ptr<const IObstacleParameters>& parameters,
                                           std::shared_ptr<const IObstacleMovement> movement) const;

 private:
  const StaticObstacles& _obstacles;
};

namespace DataProvider {

class DataProvider : public IRoot {
 public:
  DataProvider(StaticLevelList levels, const StaticObstacleList& obstacles,
               std::shared_ptr<const IStaticWeapons> weapons,
               std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles);

  const Model::StaticData& StaticData() const override { return _staticData; }
  const std::shared_ptr<IData>& Data() const override { return _data; }

  // Starts the level's data anew and loads its templates. Throws if the level does not exist or its data is invalid,
  // and then changes nothing.
  Promise<> Init(const std::string& levelId);

 private:
  const Model::StaticData _staticData;
  std::shared_ptr<IData> _data;
};

}  // namespace DataProvider

}  // namespace Zemlo::ArithmeticRun
