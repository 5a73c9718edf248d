/*
 * Shows a list of recipes and a preview, and slides between the two. Setup stores the config,
 * returns to the list and refreshes. A refresh, which also runs on enabling and on the
 * controller's events, rebuilds the list and the preview from new snapshots. Tapping a recipe
 * selects it, fills the preview and slides there. Confirming closes the panel and hands the recipe
 * to the config's callback.
 */
#include "parts/dormant/cooking/view/book/CookingRecipesBookPanel.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "parts/dormant/cooking/view/CookingPanelTypes.h"
#include "parts/dormant/cooking/view/RecipeTags.h"
#include "parts/dormant/cooking/view/levels/CookingRecipeLevelUpPanelConfig.h"
#include "parts/view/layout/Followers.h"

namespace Parts {

TYPE(CookingRecipesBookPanel, GamePanel<PartsPanelSettings>) {
  Field("_recipes", &CookingRecipesBookPanel::_recipes).ListOf<RecipeSlot>();
  Field("_preview", &CookingRecipesBookPanel::_preview);
  Field("_tabs", &CookingRecipesBookPanel::_tabs);
  Field("_backgrounds", &CookingRecipesBookPanel::_backgrounds);
  Field("_animationDuration", &CookingRecipesBookPanel::_animationDuration);
  Field("_animationEase", &CookingRecipesBookPanel::_animationEase);
  Field("_backgroundOffset", &CookingRecipesBookPanel::_backgroundOffset);
  Field("_hasRecipes", &CookingRecipesBookPanel::_hasRecipes);
  Field("_requiredTags", &CookingRecipesBookPanel::_requiredTags);
  Field("_requiredQuality", &CookingRecipesBookPanel::_requiredQuality);
  Handler("ExecuteRecipeAction", &CookingRecipesBookPanel::ExecuteRecipeAction);
  Handler("OnRecipeSelected", &CookingRecipesBookPanel::OnRecipeSelected);
  Handler("AnimateToPreview", &CookingRecipesBookPanel::AnimateToPreview);
  Handler("AnimateToList", &CookingRecipesBookPanel::AnimateToList);
  Handler("LevelUpRecipe", &CookingRecipesBookPanel::LevelUpRecipe);
}

void CookingRecipesBookPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  // A missing config, or one of another type, is replaced by the default one, so _config is never
  // null. The book then lists all recipes and has nothing to pick.
  const auto given = std::dynamic_pointer_cast<const Config>(config);
  _config = given ? given : std::make_shared<const Config>();
  _tabs->SetNormalizedOffset(0);
  _backgrounds->SetNormalizedOffset(0);
  // The flag must match the offsets reset above. If it stayed true, the next slide to the preview
  // would be skipped.
  _showingPreview = false;
  RefreshData();
}

void CookingRecipesBookPanel::RefreshData() {
  const auto* controller = Controller();
  if (controller == nullptr) return;
  auto recipes = _config->Tags.empty() ? controller->GetAllRecipes()
                                       : controller->GetPlayerRecipes(_config->Tags, _config->RequiredQuality);
  // Puts owned recipes first and keeps the order within both groups: if B and D are owned, A, B,
  // C, D becomes B, D, A, C.
  std::ranges::stable_partition(recipes, &RecipeData::IsOwned);
  _recipes->RebuildSlots<RecipeSlot>(static_cast<int>(recipes.size()), [&](RecipeSlot& slot, int index) {
    const RecipeData& recipe = recipes[static_cast<std::size_t>(index)];
    slot.Setup(recipe, _config->Selected.contains(recipe.TemplateId()),
               [this](const RecipeData& picked) { Select(picked); });
    slot.SetupTutorialTagSuffix(std::to_string(index));
  });
  _hasRecipes = !recipes.empty();

  // The list may be a different one than at the last showing.
  const auto selected = std::ranges::find(recipes, RecipeData::TemplateIdOf(_selectedRecipe), &RecipeData::TemplateId);
  if (recipes.empty()) {
    _selectedRecipe = std::nullopt;
  } else {
    // A match replaces the old snapshot, so the preview gets the current item. If template 7 was
    // selected and is no longer listed, the first recipe takes over.
    _selectedRecipe = selected == recipes.end() ? recipes.front() : *selected;
  }
  // The preview is refilled without sliding, so an update leaves the player on the side that is
  // showing.
  SetupPreview();
  ShowRequirements();
}

void CookingRecipesBookPanel::ShowRequirements() {
  _requiredTags->Host().SetActive(!_config->Tags.empty());
  _requiredTags->SetText(JoinTags(_config->Tags, ", ", "#"));
  _requiredQuality->Host().SetActive(_config->RequiredQuality.has_value());
  _requiredQuality->SetText(_config->RequiredQuality.value_or(0));
}

void CookingRecipesBookPanel::Select(const RecipeData& recipe) {
  _selectedRecipe = recipe;
  OnRecipeSelected();
}

void CookingRecipesBookPanel::OnRecipeSelected() {
  SetupPreview();
  AnimateToPreview();
}

void CookingRecipesBookPanel::SetupPreview() {
  // A recipe that is already in use can be previewed but not picked.
  const bool canPick =
      _config->ShowSelectButton && _selectedRecipe && !_config->Selected.contains(_selectedRecipe->TemplateId());
  _preview->Setup(_selectedRecipe, canPick, _config->RecipeUpgrade);
}

void CookingRecipesBookPanel::ExecuteRecipeAction() {
  // The copies keep the callback and the recipe usable whatever Close does to the panel.
  const auto config = _config;
  const auto recipe = _selectedRecipe;
  Close();
  if (config->OnSelected && recipe) config->OnSelected(*recipe);
}

void CookingRecipesBookPanel::LevelUpRecipe() {
  ShowCookingPanel(CookingPanelTypes::RecipeLevelUp,
                   std::make_shared<CookingRecipeLevelUpPanelConfig>(_selectedRecipe));
}

void CookingRecipesBookPanel::Slide(bool toPreview) {
  // A repeated request for the same side returns early, so it does not restart the animation.
  if (std::exchange(_showingPreview, toPreview) == toPreview) return;
  _tabs->AnimateOffset(toPreview ? 1 : 0, _animationDuration, _animationEase);
  // With the default offset, the tabs travel 1 while the backgrounds travel 0.2 in the same time.
  _backgrounds->AnimateOffset(toPreview ? _backgroundOffset : 0, _animationDuration, _animationEase);
}

}  // namespace Parts
