#pragma once

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/controller/IArithmeticRunGame.h"

namespace Zemlo::ArithmeticRun {

// Loads the run's scene beside the current one, and unloads it when this component is disabled.
class ArithmeticRunGameLoader : public Component {
 public:
  // Resolves when the run has the configuration. Rejects if the scene cannot be loaded or the configuration is invalid.
  Promise<> LoadGame(StaticLevelList levels, StaticObstacleList obstaclesLoadConfigs,
                     std::shared_ptr<const IStaticWeapons> weapons,
                     std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles,
                     std::shared_ptr<const IViewData> viewData,
                     std::shared_ptr<IArithmeticRunAnalyticsModule> analyticsModule);
  static void UnloadGame();

 protected:
  void OnDisable() override { UnloadGame(); }

 private:
  friend struct ArithmeticRunGameLoaderType;

  std::string _sceneName = "ArithmeticRun";
  MultiSwitchProperty<bool> _isLoading;
};

}  // namespace Zemlo::ArithmeticRun
