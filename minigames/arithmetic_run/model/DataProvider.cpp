/*
 * Turns the static data of a level into the objects that a game of it changes. Init finds the
 * level, checks it, creates the player and the obstacles, starts loading the assets and then
 * stores it all as the new data. ObstaclesFactory makes each obstacle from its placement and from
 * the entry with the matching id. Errors pass outwards as exceptions, and each layer adds where it
 * happened.
 */
#include "minigames/arithmetic_run/model/DataProvider.h"

#include <stdexcept>

#include "engine/base/Format.h"

namespace Zemlo::ArithmeticRun {

namespace {

// Casts the parameters to the kind that the obstacle's type needs. Missing parameters fail the
// cast just as those of another kind do, so both throw and the result is never null.
template <class T>
std::shared_ptr<const T> ParametersAs(const std::shared_ptr<const IObstacleParameters>& parameters,
                                      const IStaticObstacle& entry) {
  auto own = std::dynamic_pointer_cast<const T>(parameters);
  if (own == nullptr) {
    throw std::invalid_argument(Format("it has no parameters for an obstacle of the type {0}", entry.Type()));
  }
  return own;
}

// Checks what Init dereferences or hands on later, so that a bad level fails with a readable
// message before anything is created.
void CheckLevel(const IStaticLevel& level) {
  if (level.Length() < 1 || level.Width() < 1) {
    throw std::invalid_argument(Format("its size is {0} x {1}", level.Width(), level.Length()));
  }
  if (level.Player() == nullptr) throw std::invalid_argument("it has no player");
  if (level.ArithmeticGatesSettings() == nullptr) throw std::invalid_argument("it has no settings for gates");
}

}  // namespace

std::vector<std::shared_ptr<Obstacle>> ObstaclesFactory::CreateObstacles(
    const std::vector<std::shared_ptr<const IObstacleSpawnData>>& placements) const {
  std::vector<std::shared_ptr<Obstacle>> obstacles;
  std::int32_t instanceId = 0;
  for (const auto& placement : placements) {
    // Counts placements, not created obstacles, so ids start at 1 and a placement that is left out
    // still uses up its number. If the second of three creates nothing, the others have the ids 1
    // and 3.
    ++instanceId;
    try {
      if (placement == nullptr) throw std::invalid_argument("it is empty");
      const IStaticObstacle* entry = _obstacles.GetConfig(placement->ObstacleConfigId());
      if (entry == nullptr) {
        throw std::invalid_argument(Format("there is no obstacle with the id {0}", placement->ObstacleConfigId()));
      }
      auto obstacle = CreateObstacle(instanceId, *entry, placement->SpawnPosition(), placement->Parameters(),
                                     placement->BaseMovement());
      // Null means a type that CreateObstacle does not handle. Such a placement is left out
      // without an error.
      if (obstacle != nullptr) obstacles.push_back(std::move(obstacle));
    } catch (const std::exception& error) {
      // Adds the placement's number, and Init adds the level: the level "a" is invalid: obstacle
      // 3: there is no obstacle with the id 7.
      throw std::invalid_argument(Format("obstacle {0}: {1}", instanceId, error.what()));
    }
  }
  return obstacles;
}

std::shared_ptr<Obstacle> ObstaclesFactory::CreateObstacle(std::int32_t instanceId, const IStaticObstacle& entry,
                                                           Vector2 spawnPosition,
                                                           const std::shared_ptr<const IObstacleParameters>& parameters,
                                                           std::shared_ptr<const IObstacleMovement> movement) const {
  // Moved into the obstacle by whichever case is taken, so each case may use it only once.
  ObstaclePlace place{entry.Id(), instanceId, spawnPosition, std::move(movement)};
  switch (entry.Type()) {
    case ObstacleType::ArithmeticGate: {
      const auto own = ParametersAs<IArithmeticGateParameters>(parameters, entry);
      // The cast checks only the kind of the parameters, so their number is checked here, before
      // the gate is built.
      if (own->Operations().size() != 2) throw std::invalid_argument("a gate needs two operations");
      return std::make_shared<ArithmeticGate>(std::move(place), *own);
    }
    case ObstacleType::ThresholdEncounter:
      return std::make_shared<ThresholdEncounter>(std::move(place),
                                                  *ParametersAs<IThresholdEncounterParameters>(parameters, entry));
    case ObstacleType::DamageOverTimeField:
      return std::make_shared<DamageOverTimeField>(std::move(place),
                                                   *ParametersAs<IDamageOverTimeFieldParameters>(parameters, entry));
    case ObstacleType::BonusBar:
      return std::make_shared<BonusBarObstacle>(std::move(place),
                                                *ParametersAs<IBonusBarParameters>(parameters, entry));
    case ObstacleType::WeaponPickup:
      return std::make_shared<WeaponPickup>(std::move(place), ParametersAs<IWeaponPickupParameters>(parameters, entry));
    case ObstacleType::Crowd:
      return std::make_shared<CrowdData>(std::move(place), ParametersAs<ICrowdParameters>(parameters, entry));
    // A new obstacle type needs a case above. Until it has one, its placements are dropped from
    // the level.
    default:
      return nullptr;
  }
}

namespace DataProvider {

DataProvider::DataProvider(StaticLevelList levels, const StaticObstacleList& obstacles,
                           std::shared_ptr<const IStaticWeapons> weapons,
                           std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles)
    : _staticData(std::move(levels), obstacles, std::move(weapons), std::move(weaponsProjectiles)) {}

// Failures of the checks are thrown straight from the call and not through the promise, so a
// caller has to handle both. An exception leaves the earlier _data in place, since that is
// replaced last.
Promise<> DataProvider::Init(const std::string& levelId) {
  const IStaticLevel* level = _staticData.Levels().GetLevel(levelId);
  if (level == nullptr) throw std::invalid_argument("the run has no level \"" + levelId + "\"");
  try {
    CheckLevel(*level);
    auto player = std::make_shared<Gameplay::Player>(*level->Player());
    auto obstacles = ObstaclesFactory(_staticData.Obstacles()).CreateObstacles(level->Obstacles());
    auto gameLevel = std::make_shared<Level>(std::move(obstacles), level->Id(), level->ArithmeticGatesSettings());
    // Started only after the level has proved valid, so a bad level loads nothing.
    Promise<> loading = _staticData.LoadLevelAssets(*level);
    // The data is there as soon as Init returns, but the assets only when the promise is resolved.
    // Each call makes a new player, level and LevelState, so playing a level again carries nothing
    // over from these.
    _data = std::make_shared<Model::Data>(std::move(player), std::move(gameLevel), std::make_shared<LevelState>());
    return loading;
  } catch (const std::exception& error) {
    throw std::invalid_argument("the level \"" + levelId + "\" is invalid: " + error.what());
  }
}

}  // namespace DataProvider

}  // namespace Zemlo::ArithmeticRun
