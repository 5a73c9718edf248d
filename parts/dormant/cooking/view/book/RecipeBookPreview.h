#pragma once

#include "parts/dormant/cooking/view/recipes/RecipeSlot.h"

namespace Parts {

// The selected recipe of the book, with what the player can do with it.
class RecipeBookPreview : public Component {
 public:
  void Setup(const std::optional<RecipeData>& recipeData, bool showSelectButton, bool recipeUpgrade);
  // Cooks a dish, which can improve the recipe's score. The result replaces the book.
  void Upgrade();

 private:
  friend struct RecipeBookPreviewType;

  Ref<RecipeSlot> _slot;
  Ref<SceneObject> _button;                // picks the recipe
  BoolMultiSwitchProperty _recipeUpgrade;  // the cook button and what a dish costs
  BoolMultiSwitchProperty _hasEnergy;
  Ref<TextSetter> _requiredEnergy;

  std::optional<RecipeData> _recipe;
};

}  // namespace Parts
