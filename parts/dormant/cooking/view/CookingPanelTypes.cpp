/*
 * Opens the module's panels and alerts for its views. A panel request is dropped silently if there
 * is no panels manager, while alerts go out as events through the core's hub and need no manager.
 */
#include "parts/dormant/cooking/view/CookingPanelTypes.h"

#include "engine/base/Enum.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/controller/Events.h"

namespace Parts {

ENUM(CookingPanelTypes, None, RecipeUpgrade, RecipesBook, RecipeUpgradeResult, RecipeLevelUp, IdleRecipesPicker,
     IdleClaimSummary);

void ShowCookingPanel(CookingPanelTypes panel, PanelConfigPtr config) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(panel, std::move(config));
}

void ShowCookingAlert(std::string text) {
  Services::Core()->EventsHub->Rise(std::make_shared<AlertEventData>(std::move(text)));
}

}  // namespace Parts
