#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "parts/dormant/cooking/view/CookingView.h"
#include "parts/dormant/cooking/view/recipes/RecipeSlot.h"

namespace Parts {

// Opens the level-up panel for the recipe of a home slot, if its next level can be paid.
class FastLevelUpRecipeButton : public CookingView<Component, &CookingRecipesController::OnIdleChanged,
                                                   &CookingRecipesController::OnPlayerRecipesChanged,
                                                   &CookingRecipesController::OnPlayerDataChanged> {
 public:
  void Setup(std::int32_t slotNumber);
  void RefreshData() override;
  bool CanLevelUp() const { return _recipeData && _canUpgrade; }
  void OnClickLevelUp();

 private:
  friend struct FastLevelUpRecipeButtonType;

  std::int32_t _slotNumber = 0;
  BoolMultiSwitchProperty _canLevelUp;

  std::optional<RecipeData> _recipeData;
  bool _canUpgrade = false;
};

// One of the slots in which recipes produce dishes at home. Its object is inactive while the slot is locked.
class HomeRecipeSlot : public Component {
 public:
  // `afterSelected` runs when the player has picked a recipe for the slot.
  void Setup(std::int32_t slotNumber, std::function<void()> afterSelected);
  void RefreshData();
  void ChangeSelection();  // opens the book

 private:
  friend struct HomeRecipeSlotType;

  std::int32_t _slotNumber = 1;
  Ref<Label> _slotNumberLabel;
  Ref<RecipeSlot> _recipe;
  BoolMultiSwitchProperty _isRecipeSet;
  Ref<GenericTimerBehaviour> _timer;  // until the next dish
  Ref<TextSetter> _softCurrencyAccumulated;
  BoolMultiSwitchProperty _isSlotUnlocked;
  Ref<FastLevelUpRecipeButton> _fastLevelUpButton;

  std::function<void()> _afterSelected;
};

}  // namespace Parts
