#pragma once

#include "minigames/arithmetic_run/controller/IArithmeticRunGame.h"

namespace Zemlo::ArithmeticRun {

// Sends what the player does in the run to the game's server.
class ArithmeticRunAnalyticsModule : public IArithmeticRunAnalyticsModule {
 public:
  void ProcessEvent(const Controller::Analytics::IAnalyticsEvent& analyticsEvent) override;
};

}  // namespace Zemlo::ArithmeticRun
