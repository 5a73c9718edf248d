#pragma once

#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"

namespace Parts {

// The host derives from this to show the items that a new cook receives.
class CookingRecipesEventsConnector : public PartEventsConnector<CookingRecipesController> {
 protected:
  void Setup(CookingRecipesController& controller) override;
  virtual void OnShowRewards(const ItemConfigs& rewards) = 0;
};

}  // namespace Parts
