/*
 * Adds the run's scene and gives the configuration to its game as soon as the game service exists.
 * _isLoading is true from the call until that has succeeded or failed.
 */
#include "minigames/arithmetic_run/host/ArithmeticRunGameLoader.h"

#include "engine/base/Type.h"
#include "engine/scene/Scenes.h"
#include "framework/core/ServiceLocator.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArithmeticRunGameLoader, Component) {
  Field("_sceneName", &ArithmeticRunGameLoader::_sceneName);
  Field("_isLoading", &ArithmeticRunGameLoader::_isLoading);
}

namespace {

// Static because UnloadGame has no instance to ask. All loaders share it, so it names the scene of
// the latest LoadGame.
std::string& LastLoadedScene() {
  static std::string name;
  return name;
}

}  // namespace

Promise<> ArithmeticRunGameLoader::LoadGame(StaticLevelList levels, StaticObstacleList obstaclesLoadConfigs,
                                            std::shared_ptr<const IStaticWeapons> weapons,
                                            std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles,
                                            std::shared_ptr<const IViewData> viewData,
                                            std::shared_ptr<IArithmeticRunAnalyticsModule> analyticsModule) {
  _isLoading.SetValue(true);
  try {
    LastLoadedScene() = _sceneName;
    Scenes::Add(_sceneName);
  } catch (...) {
    // This path returns before Finally is attached, so the flag has to be reset here.
    _isLoading.SetValue(false);
    return Promise<>::Rejected(std::current_exception());
  }
  // The service may appear after LoadGame has returned, so the callback holds copies of the
  // arguments.
  return Services::Core()
      ->OnServiceCreated<IArithmeticRunGame>()
      .Then(this,
            [=](IArithmeticRunGame* game) {
              game->Init(levels, obstaclesLoadConfigs, weapons, weaponsProjectiles, viewData, analyticsModule);
            })
      .Finally(this, [this] { _isLoading.SetValue(false); });
}

void ArithmeticRunGameLoader::UnloadGame() {
  // Before the first LoadGame there is no name and nothing to unload.
  if (!LastLoadedScene().empty()) Scenes::Unload(LastLoadedScene());
}

}  // namespace Zemlo::ArithmeticRun
