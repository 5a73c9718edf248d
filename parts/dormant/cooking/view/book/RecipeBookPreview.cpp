/*
 * Fills the preview of one recipe in the book and starts the cooking of it. Setup stores the
 * recipe and passes it to the slot and the switches, and Upgrade later works from that stored
 * copy. Once the controller's promise delivers a result, ShowDish closes the book and opens the
 * result panel.
 */
#include "parts/dormant/cooking/view/book/RecipeBookPreview.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"
#include "parts/dormant/cooking/view/CookingPanelTypes.h"
#include "parts/dormant/cooking/view/recipes/CookingRecipeUpgradeResultPanel.h"

namespace Parts {

TYPE(RecipeBookPreview, Component) {
  Field("_slot", &RecipeBookPreview::_slot);
  Field("_button", &RecipeBookPreview::_button);
  Field("_recipeUpgrade", &RecipeBookPreview::_recipeUpgrade);
  Field("_hasEnergy", &RecipeBookPreview::_hasEnergy);
  Field("_requiredEnergy", &RecipeBookPreview::_requiredEnergy);
  Handler("Upgrade", &RecipeBookPreview::Upgrade);
}

namespace {

void ShowDish(const CookingMiniGameResult& result) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ClosePanel(CookingPanelTypes::RecipesBook);
  ShowCookingPanel(CookingPanelTypes::RecipeUpgradeResult,
                   std::make_shared<CookingRecipeUpgradeResultPanel::Config>(result));
}

}  // namespace

void RecipeBookPreview::Setup(const std::optional<RecipeData>& recipeData, bool showSelectButton, bool recipeUpgrade) {
  _recipe = recipeData;
  _button->SetActive(showSelectButton);
  _slot->Setup(_recipe, /*isSelected=*/false);
  _recipeUpgrade = recipeUpgrade;
  const auto* controller = PartsContainer::Get<CookingRecipesController>();
  // On this path the energy switch and text keep the values of an earlier call.
  if (!recipeUpgrade || controller == nullptr) return;
  const PrepareDishRequirements requirements = controller->GetRequirementsForDish(_recipe);
  // Without a recipe the switch is off, whatever the requirements say.
  _hasEnergy = _recipe && requirements.HasEnoughEnergy();
  _requiredEnergy->SetText(requirements.EnergyCost);
}

void RecipeBookPreview::Upgrade() {
  auto* controller = PartsContainer::Get<CookingRecipesController>();
  // The check for a recipe has to come first, because the calls after it use the recipe.
  if (!_recipe || controller == nullptr || !controller->CanPrepareDishOrOpenShop(_recipe)) return;
  // ShowDish is a free function that holds nothing of this preview.
  controller->PrepareDish(_recipe->TemplateId()).Then(ShowDish);
}

}  // namespace Parts
