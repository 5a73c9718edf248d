#pragma once

#include "minigames/arithmetic_run/controller/analytics/AnalyticsTrackers.h"

namespace Zemlo::ArithmeticRun {

class IArithmeticRunAnalyticsModule;

// Passes what the player does on to the host, if it wants to know.
class AnalyticsController : public ArithmeticRunController {
 public:
  void AddEvent(const Controller::Analytics::AnalyticsEvent& analyticsEvent);

 protected:
  void Init(Controller::Game& game) override;

 private:
  // Those of the current level.
  std::unique_ptr<Controller::Analytics::PlayerPositionAnalytics> _playerPositionAnalytics;
  std::unique_ptr<Controller::Analytics::LevelStateAnalytics> _levelStateAnalytics;
  std::unique_ptr<Controller::Analytics::EvadedObstaclesAnalytics> _evadedObstaclesAnalytics;
  std::shared_ptr<IArithmeticRunAnalyticsModule> _analyticsModule;
};

}  // namespace Zemlo::ArithmeticRun
