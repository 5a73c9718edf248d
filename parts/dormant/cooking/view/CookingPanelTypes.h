#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/panels/PanelSettings.h"

namespace Parts {

// The module's panels. The host supplies a template for each.
enum class CookingPanelTypes : std::int32_t {
  None = 0,
  RecipeUpgrade = 1,
  RecipesBook = 2,
  RecipeUpgradeResult = 3,
  RecipeLevelUp = 4,
  IdleRecipesPicker = 5,
  IdleClaimSummary = 6,
};

void ShowCookingPanel(CookingPanelTypes panel, PanelConfigPtr config = nullptr);
void ShowCookingAlert(std::string text);

}  // namespace Parts
