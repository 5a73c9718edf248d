/*
 * Prepares a level in steps spread over several frames and passes the host's requests on to the
 * controllers. Init has to come first, because it creates the data provider that InitLevel needs.
 * InitLevel starts Prepare, which removes the old level, loads the new data, initializes the
 * controllers and then resolves the promise that the host holds. A later InitLevel stops a
 * preparation that is still running, so _preparing and _prepared belong to the newest request.
 */
#include "minigames/arithmetic_run/controller/Game.h"

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/LevelStateController.h"
#include "minigames/arithmetic_run/controller/ObstaclesPositionController.h"
#include "minigames/arithmetic_run/controller/PhysicsController.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/controller/Utils.h"
#include "minigames/arithmetic_run/controller/analytics/AnalyticsController.h"
#include "minigames/arithmetic_run/controller/obstacles/ArithmeticGatesController.h"
#include "minigames/arithmetic_run/controller/obstacles/BonusBarsController.h"
#include "minigames/arithmetic_run/controller/obstacles/CrowdController.h"
#include "minigames/arithmetic_run/controller/obstacles/DamageOverTimeFieldsController.h"
#include "minigames/arithmetic_run/controller/obstacles/ThresholdEncountersController.h"
#include "minigames/arithmetic_run/controller/obstacles/WeaponPickupController.h"
#include "minigames/arithmetic_run/controller/weapons/PlayerWeaponController.h"
#include "minigames/arithmetic_run/controller/weapons/WeaponsProjectilesController.h"

namespace Zemlo::ArithmeticRun::Controller {

// RunGameType is the name that Game.h befriends, which lets these lines reach the private members.
// _levelController, _playerScoreController and _levelStateController are used below without a null
// test, so a scene has to set them.
TYPE_AS(RunGameType, Game, Component) {
  Field("_initialized", &Game::_initialized);
  Field("_levelController", &Game::_levelController);
  Field("_playerPositionController", &Game::_playerPositionController);
  Field("_playerScoreController", &Game::_playerScoreController);
  Field("_levelStateController", &Game::_levelStateController);
  Field("_arithmeticGatesController", &Game::_arithmeticGatesController);
  Field("_thresholdEncountersController", &Game::_thresholdEncountersController).Optional();
  Field("_bonusBarsController", &Game::_bonusBarsController).Optional();
  Field("_physicsController", &Game::_physicsController);
  Field("_obstaclesPositionController", &Game::_obstaclesPositionController);
  Field("_damageOverTimeFieldsController", &Game::_damageOverTimeFieldsController).Optional();
  Field("_analyticsController", &Game::_analyticsController).Optional();
  Field("_weaponsProjectilesController", &Game::_weaponsProjectilesController).Optional();
  Field("_playerWeaponController", &Game::_playerWeaponController).Optional();
  Field("_weaponPickupController", &Game::_weaponPickupController).Optional();
  Field("_utils", &Game::_utils);
  Field("_crowdController", &Game::_crowdController).Optional();
}

// Registered under both types, so that the host can look up the interface while FindInGame looks
// up Game itself. Removal waits for OnDestroy, so disabling the component does not unregister it.
void Game::OnEnable() {
  Services::Core()->AddSceneService<Game>(this);
  Services::Core()->AddSceneService<IArithmeticRunGame>(this);
}

void Game::OnDestroy() {
  // The services may already be gone when the scene is torn down, and then there is nothing to
  // unregister from.
  if (!Services::Initialized()) return;
  Services::Core()->RemoveService<Game>(this);
  Services::Core()->RemoveService<IArithmeticRunGame>(this);
}

std::int32_t Game::CurrentLevelIndex() const {
  return _levelController->LevelIndex();
}
std::int32_t Game::CurrentScore() const {
  return _playerScoreController->Score();
}
IWeakObservable<ILevelStateData>& Game::OnLevelStateChanged() {
  return _levelStateController->GameStateChangedEvent();
}
IWeakObservable<EncounterActiveStateChangedData>* Game::EncounterActiveStateChanged() {
  return _thresholdEncountersController ? &_thresholdEncountersController->EncounterActiveStateChanged() : nullptr;
}
Gameplay::IPlayer* Game::Player() const {
  // Two things can be missing: the provider before Init, and its data before a level has been
  // loaded.
  return _dataProvider == nullptr || _dataProvider->Data() == nullptr ? nullptr : _dataProvider->Data()->Player().get();
}

void Game::Init(StaticLevelList levels, const StaticObstacleList& obstaclesLoadConfigs,
                std::shared_ptr<const IStaticWeapons> weapons,
                std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles,
                std::shared_ptr<const IViewData> viewData,
                std::shared_ptr<IArithmeticRunAnalyticsModule> analyticsModule) {
  // If the constructor throws, the assignments below do not run and _dataProvider keeps its old
  // value.
  _dataProvider = std::make_shared<DataProvider::DataProvider>(std::move(levels), obstaclesLoadConfigs,
                                                               std::move(weapons), std::move(weaponsProjectiles));
  ViewData = std::move(viewData);
  AnalyticsModule = std::move(analyticsModule);
}

Promise<> Game::InitLevel(std::string levelId) {
  // A stopped sequence can no longer settle its promise, so the next line does it; otherwise the
  // earlier caller would wait forever.
  StopSequence(_preparing);
  _prepared.Reject("another level replaced it");
  _initialized.SetValue(false);
  _prepared = {};
  // Shares its state with _prepared. Prepare gets this copy, so a sequence settles the promise of
  // its own request even after _prepared has been replaced.
  const Promise<> prepared = _prepared;
  if (_dataProvider == nullptr) {
    prepared.Reject("the run has no levels yet");
    return prepared;
  }
  _preparing = StartSequence(Prepare(std::move(levelId), prepared));
  // Without a running sequence nothing else would settle the promise.
  if (!_preparing) prepared.Reject("the run is not shown");
  return prepared;
}

// The parameters are taken by value because the coroutine is suspended and goes on after InitLevel
// has returned.
Sequence Game::Prepare(std::string levelId, Promise<> prepared) {
  try {
    // Comes before the provider loads the new level, so that spawners and controllers clean up
    // while the old data is still in place.
    _levelController->DespawnLevel();
    co_await _dataProvider->Init(levelId);
    Services::Core()->EventsHub->Rise(std::make_shared<RootUpdatedEventData>(_dataProvider));
    co_await WaitForFrames(2);  // for the listeners of the hub
    // A throw in here, such as LevelController finding no template for the player, ends in the
    // catch below: _initialized stays false and the caller's promise carries the error.
    InitControllers();
    _initialized.SetValue(true);
    Services::Core()->EventsHub->Rise(std::make_shared<LevelInitializedEventData>());
    co_await EndOfFrame();
  } catch (...) {
    prepared.Reject(std::current_exception());
    co_return;
  }
  prepared.Resolve();
}

void Game::InitControllers() {
  // Each uses what those before it have set up.
  ArithmeticRunController* const controllers[] = {
      _weaponsProjectilesController.Get(),
      _playerWeaponController.Get(),
      _playerPositionController.Get(),
      _levelController.Get(),
      _utils.Get(),
      _levelStateController.Get(),
      _obstaclesPositionController.Get(),
      _playerScoreController.Get(),
      _arithmeticGatesController.Get(),
      _thresholdEncountersController.Get(),
      _weaponPickupController.Get(),
      _damageOverTimeFieldsController.Get(),
      _crowdController.Get(),
      _bonusBarsController.Get(),
      _physicsController.Get(),
      _analyticsController.Get(),
  };
  // The position controller stands before the level controller, for example, because
  // LevelController::Init reads the player's position to choose which segments to spawn. Entries
  // are null for optional controllers that the scene lacks.
  for (ArithmeticRunController* controller : controllers) {
    if (controller != nullptr) controller->Init(*this, _dataProvider);
  }
}

void Game::StartLevel(OnFinished onFinished) {
  // Needs a level that InitLevel has prepared, because the state controller is initialized in
  // InitControllers.
  _levelStateController->StartLevel(std::move(onFinished));
}

void Game::ForceFinish() {
  _levelStateController->ForceFinish();
}

}  // namespace Zemlo::ArithmeticRun::Controller
