#pragma once

#include <functional>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"
#include "minigames/arithmetic_run/model/StaticData.h"

namespace Zemlo::ArithmeticRun {

namespace Controller::Analytics {

class IAnalyticsEvent;

}  // namespace Controller::Analytics

// Receives what the player does in the run.
class IArithmeticRunAnalyticsModule {
 public:
  virtual ~IArithmeticRunAnalyticsModule() = default;
  virtual void ProcessEvent(const Controller::Analytics::IAnalyticsEvent& analyticsEvent) = 0;
};

// Everything that the host of the run uses. Exists while the run's scene is loaded.
class IArithmeticRunGame : public ICustomService {
 public:
  using OnFinished = std::function<void(LevelResult)>;

  virtual std::int32_t CurrentLevelIndex() const = 0;
  virtual std::int32_t CurrentScore() const = 0;
  virtual IWeakObservable<ILevelStateData>& OnLevelStateChanged() = 0;
  // Null in a scene without threshold encounters.
  virtual IWeakObservable<EncounterActiveStateChangedData>* EncounterActiveStateChanged() = 0;

  // Call it once, before the first level. Throws if the configuration is invalid.
  virtual void Init(StaticLevelList levels, const StaticObstacleList& obstaclesLoadConfigs,
                    std::shared_ptr<const IStaticWeapons> weapons,
                    std::shared_ptr<const IStaticWeaponsProjectiles> weaponsProjectiles,
                    std::shared_ptr<const IViewData> viewData,
                    std::shared_ptr<IArithmeticRunAnalyticsModule> analyticsModule) = 0;
  // Prepares a level, which replaces the current one. Rejects if it does not exist or its data is invalid.
  virtual Promise<> InitLevel(std::string levelId) = 0;
  // Calls `onFinished` once, at the end of the level.
  virtual void StartLevel(OnFinished onFinished) = 0;
  // Ends the level as a defeat.
  virtual void ForceFinish() = 0;
};

}  // namespace Zemlo::ArithmeticRun
