/*
 * Ties the run together: the component holds references to the controllers and to the data they
 * share, and implements the interface that the host uses. Controllers receive the Game when they
 * are initialized and reach one another through its getters, while code without a reference to it
 * can go through FindInGame. The controller types are only forward declared here, so code that
 * calls a method of one also needs that controller's own header.
 */
#pragma once

#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"
#include "minigames/arithmetic_run/controller/IArithmeticRunGame.h"

namespace Zemlo::ArithmeticRun {

class AnalyticsController;
class ArithmeticGatesController;
class BonusBarsController;
class CrowdController;
class DamageOverTimeFieldsController;
class LevelController;
class LevelStateController;
class ObstaclesPositionController;
class PhysicsController;
class PlayerPositionController;
class PlayerScoreController;
class PlayerWeaponController;
class ThresholdEncountersController;
class WeaponPickupController;
class WeaponsProjectilesController;

namespace Controller {

class Utils;

// The run's scene. Holds its controllers and prepares the levels.
class Game : public Component, public IArithmeticRunGame {
 public:
  std::int32_t CurrentLevelIndex() const override;
  std::int32_t CurrentScore() const override;
  IWeakObservable<ILevelStateData>& OnLevelStateChanged() override;
  IWeakObservable<EncounterActiveStateChangedData>* EncounterActiveStateChanged() override;

  void Init(StaticLevelList levels, const StaticObstacleList& obstaclesLoadConfigs,
            std::shared_ptr<const IStaticWeapons> weapons,
            std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles,
            std::shared_ptr<const IViewData> viewData,
            std::shared_ptr<IArithmeticRunAnalyticsModule> analyticsModule) override;
  Promise<> InitLevel(std::string levelId) override;
  void StartLevel(OnFinished onFinished) override;
  void ForceFinish() override;

  // False from the start of InitLevel until the controllers have been initialized. It becomes true
  // before the promise of InitLevel resolves, because Prepare still waits for the end of the
  // frame.
  bool IsInitialized() const { return _initialized.Value(); }
  Gameplay::IPlayer* Player() const;  // null before the first level
  const std::shared_ptr<DataProvider::DataProvider>& Data() const { return _dataProvider; }

  // The getters down to Utils() are for controllers that a scene is expected to have;
  // LevelController, for one, uses PlayerPosition() without a null test.
  LevelController* Level() const { return _levelController.Get(); }
  PlayerPositionController* PlayerPosition() const { return _playerPositionController.Get(); }
  PlayerScoreController* PlayerScore() const { return _playerScoreController.Get(); }
  LevelStateController* LevelState() const { return _levelStateController.Get(); }
  ArithmeticGatesController* ArithmeticGates() const { return _arithmeticGatesController.Get(); }
  PhysicsController* Physics() const { return _physicsController.Get(); }
  ObstaclesPositionController* ObstaclesPosition() const { return _obstaclesPositionController.Get(); }
  // The return type needs its namespace, because inside this class the plain name Utils means the
  // method.
  Controller::Utils* Utils() const { return _utils.Get(); }
  // A scene may do without these.
  ThresholdEncountersController* ThresholdEncounters() const { return _thresholdEncountersController.Get(); }
  // Test the result for null before use, as LevelController::DespawnLevel does with Crowd().
  BonusBarsController* BonusBars() const { return _bonusBarsController.Get(); }
  DamageOverTimeFieldsController* DamageOverTimeFields() const { return _damageOverTimeFieldsController.Get(); }
  AnalyticsController* Analytics() const { return _analyticsController.Get(); }
  WeaponsProjectilesController* WeaponsProjectiles() const { return _weaponsProjectilesController.Get(); }
  PlayerWeaponController* PlayerWeapon() const { return _playerWeaponController.Get(); }
  WeaponPickupController* WeaponPickup() const { return _weaponPickupController.Get(); }
  CrowdController* Crowd() const { return _crowdController.Get(); }

  // Set by Init and left alone by InitLevel, so it serves all levels of the run.
  std::shared_ptr<const IViewData> ViewData;
  std::shared_ptr<IArithmeticRunAnalyticsModule> AnalyticsModule;  // may be null

 protected:
  void OnEnable() override;
  void OnDestroy() override;

 private:
  friend struct RunGameType;

  Sequence Prepare(std::string levelId, Promise<> prepared);
  void InitControllers();

  // Holds the state behind IsInitialized(). InitLevel clears it even if the new level then fails
  // to load.
  MultiSwitchProperty<bool> _initialized;
  Ref<LevelController> _levelController;
  Ref<PlayerPositionController> _playerPositionController;
  Ref<PlayerScoreController> _playerScoreController;
  Ref<LevelStateController> _levelStateController;
  Ref<ArithmeticGatesController> _arithmeticGatesController;
  Ref<ThresholdEncountersController> _thresholdEncountersController;
  Ref<BonusBarsController> _bonusBarsController;
  Ref<PhysicsController> _physicsController;
  Ref<ObstaclesPositionController> _obstaclesPositionController;
  Ref<DamageOverTimeFieldsController> _damageOverTimeFieldsController;
  Ref<AnalyticsController> _analyticsController;
  Ref<WeaponsProjectilesController> _weaponsProjectilesController;
  Ref<PlayerWeaponController> _playerWeaponController;
  Ref<WeaponPickupController> _weaponPickupController;
  Ref<Controller::Utils> _utils;
  Ref<CrowdController> _crowdController;

  // Null until Init. InitLevel loads the next level into this same object, so pointers to the
  // provider stay valid from level to level, while the data inside changes.
  std::shared_ptr<DataProvider::DataProvider> _dataProvider;
  // Kept so that a new InitLevel can stop the preparation before it.
  SequenceHandle _preparing;
  // Starts out settled, because nobody waits for a level before the first InitLevel.
  Promise<> _prepared = Promise<>::Resolved();
};

}  // namespace Controller

// What the getter gives for the running game; null without one. Example: FindInGame(&Controller::Game::Player).
template <typename T>
T* FindInGame(T* (Controller::Game::*getter)() const) {
  // A null result can mean that no game is registered or that the getter itself gave null, as it
  // does for an optional controller that the scene lacks.
  const auto* game = FindService<Controller::Game>();
  return game == nullptr ? nullptr : (game->*getter)();
}

}  // namespace Zemlo::ArithmeticRun
