/*
 * Builds the trackers of a level and hands the events that they and the obstacle controllers
 * produce to the analytics module of the host. Init replaces the trackers; without a module it
 * makes none, and AddEvent drops what it gets. An event about an obstacle also flows back to the
 * tracker of evaded obstacles, so that the same obstacle is not reported as evaded later on.
 */
#include "minigames/arithmetic_run/controller/analytics/AnalyticsController.h"

#include "engine/base/Type.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/LevelStateController.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"

namespace Zemlo::ArithmeticRun {

TYPE(AnalyticsController, ArithmeticRunController) {}

void AnalyticsController::Init(Controller::Game& game) {
  using namespace Controller::Analytics;
  // The old trackers go before the module is checked, so they stop reporting even if there is no
  // module now.
  _playerPositionAnalytics = nullptr;
  _levelStateAnalytics = nullptr;
  _evadedObstaclesAnalytics = nullptr;
  _analyticsModule = game.AnalyticsModule;
  if (_analyticsModule == nullptr) return;
  // Two trackers share this wrapper, so both see only moves of at least 1 unit.
  const auto position = std::make_shared<HighPerformancePlayerPositionControllerWrapper>(1.f, *game.PlayerPosition());
  const std::shared_ptr<ILevel> level = Data()->Level();
  _playerPositionAnalytics = std::make_unique<PlayerPositionAnalytics>(position);
  _levelStateAnalytics =
      std::make_unique<LevelStateAnalytics>(game.LevelState()->GameStateChangedEvent(), game.Level()->LevelId(),
                                            *game.PlayerScore(), level->Obstacles().size());
  _evadedObstaclesAnalytics =
      std::make_unique<EvadedObstaclesAnalytics>(position, *game.PlayerScore(), *game.ObstaclesPosition(), level);
  for (AnalyticsEventEmitter* tracker : std::initializer_list<AnalyticsEventEmitter*>{
           _playerPositionAnalytics.get(), _levelStateAnalytics.get(), _evadedObstaclesAnalytics.get()}) {
    tracker->NewAnalyticsEvent().Subscribe(this, &AnalyticsController::AddEvent);
  }
}

void AnalyticsController::AddEvent(const Controller::Analytics::AnalyticsEvent& analyticsEvent) {
  if (_analyticsModule == nullptr) return;
  _analyticsModule->ProcessEvent(analyticsEvent);
  const auto* ofObstacle = dynamic_cast<const Controller::Analytics::ObstacleAnalyticsEvent*>(&analyticsEvent);
  // Init creates this tracker whenever there is a module, so it exists here.
  if (ofObstacle != nullptr) _evadedObstaclesAnalytics->ResolveObstacle(ofObstacle->ObstacleInstanceId);
}

}  // namespace Zemlo::ArithmeticRun
