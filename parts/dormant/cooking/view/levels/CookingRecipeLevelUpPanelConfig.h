/*
 * Hands the recipe to the level-up panel; it cannot change after construction and may be empty.
 */
#pragma once

#include "framework/ui/panels/PanelSettings.h"
#include "parts/dormant/cooking/model/recipes/RecipeData.h"

namespace Parts {

struct CookingRecipeLevelUpPanelConfig : PanelConfig {
  explicit CookingRecipeLevelUpPanelConfig(std::optional<RecipeData> recipe) : Recipe(std::move(recipe)) {}
  const std::optional<RecipeData> Recipe;
};

}  // namespace Parts
