#pragma once

#include <memory>

#include "minigames/arithmetic_run/controller/obstacles/ObstaclesSpawner.h"

namespace Zemlo::ArithmeticRun {

class AnalyticsController;
class IPlayerArmyView;
class PlayerPositionController;
class PlayerScoreController;
class WeaponProjectileBehaviour;

// What the controllers of all kinds of obstacles share.
class ObstaclesControllerBase : public ArithmeticRunController {
 protected:
  void Init(Controller::Game& game) override;

  SceneObject* SpawnRoot() const { return _spawnRoot.Get(); }
  LevelController& Level() const;
  PlayerScoreController& Score() const;
  PlayerPositionController& PlayerPosition() const;
  ObstaclesPositionController* Positions() const;
  AnalyticsController* Analytics() const;  // may be null
  IPlayerArmyView* PlayerArmy() const;     // null if the player's view is no army

  // False for null and for a projectile that has already hit something.
  static bool CanHit(const WeaponProjectileBehaviour* projectile);
  static std::int32_t DamageOf(const WeaponProjectileBehaviour& projectile);
  void DestroyProjectile(WeaponProjectileBehaviour* projectile) const;

 private:
  friend struct ObstaclesControllerBaseType;

  Ref<SceneObject> _spawnRoot;
  Ref<Controller::Game> _game;
};

// Base class of the controllers that own the rules of one kind of obstacle. See ObstaclesSpawner for the parameters.
template <class TObstacle, class TObstacleData, class TBehaviour>
class ObstaclesController : public ObstaclesControllerBase {
 protected:
  void Init(Controller::Game& game) override {
    ObstaclesControllerBase::Init(game);
    if (_obstaclesSpawner == nullptr) _obstaclesSpawner = std::make_shared<Spawner>(Root(), SpawnRoot(), Positions());
    _obstaclesSpawner->Init(Level());
  }

  // Returns null for a view that is unknown or already removed.
  std::shared_ptr<TObstacle> GetData(const TBehaviour& view) const {
    return _obstaclesSpawner == nullptr ? nullptr : _obstaclesSpawner->GetData(&view);
  }

 private:
  using Spawner = ObstaclesSpawner<TObstacle, TObstacleData, TBehaviour>;
  std::shared_ptr<Spawner> _obstaclesSpawner;
};

}  // namespace Zemlo::ArithmeticRun
