/*
 * Passes the starting items that the controller announces to the host's own OnShowRewards, by
 * subscribing to the event in Setup.
 */
#include "parts/dormant/cooking/model/recipes/CookingRecipesEventsConnector.h"

namespace Parts {

TYPE(CookingRecipesEventsConnector, Component) {
  Field("_controller", &CookingRecipesEventsConnector::Controller);
}

void CookingRecipesEventsConnector::Setup(CookingRecipesController& controller) {
  controller.OnShowRewards().Subscribe(this, &CookingRecipesEventsConnector::OnShowRewards);
}

}  // namespace Parts
