#pragma once

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"
#include "minigames/arithmetic_run/controller/IArithmeticRunGame.h"

namespace Zemlo::ArithmeticRun {

class ArithmeticGatesController;
class LevelController;
class LevelStateController;
class ObstaclesPositionController;
class PhysicsController;
class PlayerPositionController;
class PlayerScoreController;

namespace Controller {

class Utils;

// The run's scene. Holds its controllers and prepares the levels.
class Game : public Component, public IArithmeticRunGame {
 public:
  std::int32_t CurrentLevelIndex() const override;
  std::int32_t CurrentScore() const override;
  IWeakObservable<ILevelStateData>& OnLevelStateChanged() override;
  IWeakObservable<EncounterActiveStateChangedData>* EncounterActiveStateChanged() override { return nullptr; }

  void Init(StaticLevelList levels, const StaticObstacleList& obstaclesLoadConfigs,
            std::shared_ptr<const IStaticWeapons> weapons,
            std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles,
            std::shared_ptr<const IViewData> viewData,
            std::shared_ptr<IArithmeticRunAnalyticsModule> analyticsModule) override;
  Promise<> InitLevel(std::string levelId) override;
  void StartLevel(OnFinished onFinished) override;
  void ForceFinish() override;

  bool IsInitialized() const { return _initialized.Value(); }
  Gameplay::IPlayer* Player() const;  // null before the first level
  const std::shared_ptr<DataProvider::DataProvider>& Data() const { return _dataProvider; }

  LevelController* Level() const { return _levelController.Get(); }
  PlayerPositionController* PlayerPosition() const { return _playerPositionController.Get(); }
  PlayerScoreController* PlayerScore() const { return _playerScoreController.Get(); }
  LevelStateController* LevelState() const { return _levelStateController.Get(); }
  ArithmeticGatesController* ArithmeticGates() const { return _arithmeticGatesController.Get(); }
  PhysicsController* Physics() const { return _physicsController.Get(); }
  ObstaclesPositionController* ObstaclesPosition() const { return _obstaclesPositionController.Get(); }
  Controller::Utils* Utils() const { return _utils.Get(); }
  // A scene may do without these.
  ArithmeticRunController* ThresholdEncounters() const { return _thresholdEncountersController.Get(); }
  ArithmeticRunController* BonusBars() const { return _bonusBarsController.Get(); }
  ArithmeticRunController* DamageOverTimeFields() const { return _damageOverTimeFieldsController.Get(); }
  ArithmeticRunController* Analytics() const { return _analyticsController.Get(); }
  ArithmeticRunController* WeaponsProjectiles() const { return _weaponsProjectilesController.Get(); }
  ArithmeticRunController* PlayerWeapon() const { return _playerWeaponController.Get(); }
  ArithmeticRunController* WeaponPickup() const { return _weaponPickupController.Get(); }
  ArithmeticRunController* Crowd() const { return _crowdController.Get(); }

  std::shared_ptr<const IViewData> ViewData;
  std::shared_ptr<IArithmeticRunAnalyticsModule> AnalyticsModule;  // may be null

 protected:
  void OnEnable() override;
  void OnDestroy() override;

 private:
  friend struct RunGameType;

  Sequence Prepare(std::string levelId, Promise<> prepared);
  void InitControllers();

  MultiSwitchProperty<bool> _initialized;
  Ref<LevelController> _levelController;
  Ref<PlayerPositionController> _playerPositionController;
  Ref<PlayerScoreController> _playerScoreController;
  Ref<LevelStateController> _levelStateController;
  Ref<ArithmeticGatesController> _arithmeticGatesController;
  Ref<ArithmeticRunController> _thresholdEncountersController;
  Ref<ArithmeticRunController> _bonusBarsController;
  Ref<PhysicsController> _physicsController;
  Ref<ObstaclesPositionController> _obstaclesPositionController;
  Ref<ArithmeticRunController> _damageOverTimeFieldsController;
  Ref<ArithmeticRunController> _analyticsController;
  Ref<ArithmeticRunController> _weaponsProjectilesController;
  Ref<ArithmeticRunController> _playerWeaponController;
  Ref<ArithmeticRunController> _weaponPickupController;
  Ref<Controller::Utils> _utils;
  Ref<ArithmeticRunController> _crowdController;

  std::shared_ptr<DataProvider::DataProvider> _dataProvider;
  SequenceHandle _preparing;
  Promise<> _prepared = Promise<>::Resolved();
};

}  // namespace Controller

}  // namespace Zemlo::ArithmeticRun
