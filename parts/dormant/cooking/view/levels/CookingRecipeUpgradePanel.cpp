#include "engine/base/Type.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "parts/dormant/cooking/view/CookingPanelTypes.h"
#include "parts/dormant/cooking/view/book/CookingRecipesBookPanel.h"

namespace Parts {

// The way to the book: to raise the level of a recipe, or to cook one.
class CookingRecipeUpgradePanel : public GamePanel<PartsPanelSettings> {
 public:
  void SelectRecipeToLevelUp() { ShowBook(/*canCook=*/false); }
  void SelectRecipeToUpgrade() { ShowBook(/*canCook=*/true); }

 private:
  static void ShowBook(bool canCook) {
    const auto config = std::make_shared<CookingRecipesBookPanelConfig>();
    config->ShowSelectButton = config->RecipeUpgrade = canCook;
    ShowCookingPanel(CookingPanelTypes::RecipesBook, config);
  }
};

TYPE(CookingRecipeUpgradePanel, GamePanel<PartsPanelSettings>) {
  Handler("SelectRecipeToLevelUp", &CookingRecipeUpgradePanel::SelectRecipeToLevelUp);
  Handler("SelectRecipeToUpgrade", &CookingRecipeUpgradePanel::SelectRecipeToUpgrade);
}

}  // namespace Parts
