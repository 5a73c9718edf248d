/*
 * Passes the run's events on to the game's analytics, with their parameters copied into the form
 * that the sender takes.
 */
#include "minigames/arithmetic_run/host/ArithmeticRunAnalyticsModule.h"

#include "game/flow/AnalyticsActions.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/model/session/Tutorial.h"
#include "minigames/arithmetic_run/controller/analytics/AnalyticsEvent.h"

namespace Zemlo::ArithmeticRun {

void ArithmeticRunAnalyticsModule::ProcessEvent(const Controller::Analytics::IAnalyticsEvent& analyticsEvent) {
  const auto* game = GameServices::Game();
  const AnalyticsActions::Parameters parameters(analyticsEvent.Parameters().begin(), analyticsEvent.Parameters().end());
  // The name only selects the message. A "state" event also reports whether a tutorial is active;
  // other names share the general message.
  if (analyticsEvent.Name() == "state") {
    game->AnalyticsActions->SendBiArithmeticRunTutorialMessage(parameters, IsAnyTutorialActive());
  } else {
    game->AnalyticsActions->SendBiArithmeticRunMessage(parameters);
  }
}

}  // namespace Zemlo::ArithmeticRun
