#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "parts/dormant/cooking/view/CookingView.h"
#include "parts/dormant/cooking/view/book/RecipeBookPreview.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Halvik {
class Slots;
}

namespace Parts {

class LeftOffsetNormalized;

// What the book is opened for.
struct CookingRecipesBookPanelConfig : PanelConfig {
  std::vector<std::string> Tags;                // only the player's recipes with all of these; empty: all recipes
  std::optional<std::int32_t> RequiredQuality;  // the lowest one; only applies together with tags
  std::function<void(const RecipeData&)> OnSelected;
  bool ShowSelectButton = false;
  bool RecipeUpgrade = false;        // the player can cook the recipe
  std::set<std::uint64_t> Selected;  // template ids of recipes that are in use and cannot be picked again
};

// Lists recipes, and slides to a preview of the one that the player taps.
class CookingRecipesBookPanel
    : public CookingView<GamePanel<PartsPanelSettings>, &CookingRecipesController::OnPlayerRecipesChanged,
                         &CookingRecipesController::OnPlayerDataChanged> {
 public:
  using Config = CookingRecipesBookPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void RefreshData() override;

  void ExecuteRecipeAction();  // picks the selected recipe
  void OnRecipeSelected();
  void AnimateToPreview() { Slide(true); }
  void AnimateToList() { Slide(false); }
  void LevelUpRecipe();

 private:
  friend struct CookingRecipesBookPanelType;

  void Select(const RecipeData& recipe);
  void SetupPreview();
  void ShowRequirements();
  void Slide(bool toPreview);

  Ref<Slots> _recipes;
  Ref<RecipeBookPreview> _preview;
  Ref<LeftOffsetNormalized> _tabs;         // 0: the list, 1: the preview
  Ref<LeftOffsetNormalized> _backgrounds;  // moves more slowly, which gives depth
  float _animationDuration = 0.3f;
  Ease _animationEase = Ease::InOutQuad;
  float _backgroundOffset = 0.2f;  // at the preview
  BoolMultiSwitchProperty _hasRecipes;
  Ref<TextSetter> _requiredTags;
  Ref<TextSetter> _requiredQuality;

  std::shared_ptr<const Config> _config = std::make_shared<Config>();
  std::optional<RecipeData> _selectedRecipe;
  bool _showingPreview = false;
};

}  // namespace Parts
