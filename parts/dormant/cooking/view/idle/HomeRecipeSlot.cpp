/*
 * Shows one home slot and lets the player change or level up its recipe. HomeRecipeSlot reads its
 * slot from the controller by number, fills its widgets and hands the same number to the level-up
 * button. It is a plain Component, so it shows new data only when Setup or its owner calls
 * RefreshData. A click on the slot opens the book with a callback that writes the choice back to
 * the controller.
 */
#include "parts/dormant/cooking/view/idle/HomeRecipeSlot.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "parts/dormant/cooking/view/CookingPanelTypes.h"
#include "parts/dormant/cooking/view/book/CookingRecipesBookPanel.h"
#include "parts/dormant/cooking/view/levels/CookingRecipeLevelUpPanelConfig.h"

namespace Parts {

TYPE(FastLevelUpRecipeButton, Component) {
  Field("_slotNumber", &FastLevelUpRecipeButton::_slotNumber);
  Field("_canLevelUp", &FastLevelUpRecipeButton::_canLevelUp);
  Handler("OnClickLevelUp", &FastLevelUpRecipeButton::OnClickLevelUp);
}
TYPE(HomeRecipeSlot, Component) {
  Field("_slotNumber", &HomeRecipeSlot::_slotNumber);
  Field("_slotNumberLabel", &HomeRecipeSlot::_slotNumberLabel).Optional();
  Field("_recipe", &HomeRecipeSlot::_recipe);
  Field("_isRecipeSet", &HomeRecipeSlot::_isRecipeSet);
  Field("_timer", &HomeRecipeSlot::_timer).Optional();
  Field("_softCurrencyAccumulated", &HomeRecipeSlot::_softCurrencyAccumulated).Optional();
  Field("_isSlotUnlocked", &HomeRecipeSlot::_isSlotUnlocked);
  Field("_fastLevelUpButton", &HomeRecipeSlot::_fastLevelUpButton).Optional();
  Handler("ChangeSelection", &HomeRecipeSlot::ChangeSelection);
}

void FastLevelUpRecipeButton::Setup(std::int32_t slotNumber) {
  _slotNumber = slotNumber;
  RefreshData();
}

void FastLevelUpRecipeButton::RefreshData() {
  const auto* controller = Controller();
  const auto slot = controller == nullptr ? std::nullopt : controller->GetHomeSlot(_slotNumber);
  // Empty if there is no controller, no slot of this number or no recipe in it.
  _recipeData = slot ? slot->Recipe : std::nullopt;
  _canUpgrade = controller != nullptr && controller->CanLevelUpHomeSlot(_slotNumber);
  // Has to come last, as CanLevelUp() reads the two fields set above.
  _canLevelUp = CanLevelUp();
}

void FastLevelUpRecipeButton::OnClickLevelUp() {
  // Uses the state of the last refresh, the same that the switch shows.
  if (!CanLevelUp()) return;
  ShowCookingPanel(CookingPanelTypes::RecipeLevelUp, std::make_shared<CookingRecipeLevelUpPanelConfig>(_recipeData));
}

void HomeRecipeSlot::Setup(std::int32_t slotNumber, std::function<void()> afterSelected) {
  _slotNumber = slotNumber;
  _afterSelected = std::move(afterSelected);
  RefreshData();
}

void HomeRecipeSlot::RefreshData() {
  if (_slotNumberLabel) _slotNumberLabel->SetText(std::to_string(_slotNumber));
  const auto* controller = PartsContainer::Get<CookingRecipesController>();
  const auto slot = controller == nullptr ? std::nullopt : controller->GetHomeSlot(_slotNumber);
  // A slot that the controller does not return counts as locked too.
  const bool isUnlocked = slot && slot->Enabled();
  _isSlotUnlocked = isUnlocked;
  Host().SetActive(isUnlocked);
  // The widgets of a locked slot keep their former contents, which its inactive object hides.
  if (!isUnlocked) return;
  _recipe->Setup(slot->Recipe, /*isSelected=*/false);
  _isRecipeSet = slot->Recipe.has_value();
  if (_timer) _timer->SetTimer(&PartsContainer::GetCurrentTimestamp, slot->Slot->EndTimestamp.Value());
  const auto& reward = slot->Slot->RewardCount;
  // The text is emptied if no reward count was sent, so an older number does not stay. A count of
  // 0 that was sent is shown as "0".
  if (_softCurrencyAccumulated)
    _softCurrencyAccumulated->SetText(reward.IsSent() ? std::to_string(reward.Value()) : "");
  if (_fastLevelUpButton) _fastLevelUpButton->Setup(_slotNumber);
}

void HomeRecipeSlot::ChangeSelection() {
  const auto* controller = PartsContainer::Get<CookingRecipesController>();
  if (controller == nullptr) return;
  const auto config = std::make_shared<CookingRecipesBookPanelConfig>();
  // The book may be a screen that closes this slot.
  config->OnSelected = [number = _slotNumber, afterSelected = _afterSelected](const RecipeData& recipe) {
    // The controller is fetched again, since the pick comes at some later time.
    if (auto* cooking = PartsContainer::Get<CookingRecipesController>()) cooking->SetIdleRecipe(number, recipe);
    // Runs after the recipe is stored, so the callback may close the panel that holds this slot.
    if (afterSelected) afterSelected();
  };
  config->ShowSelectButton = true;
  // Marks the recipes already in use at home. Each slot returned here must have a recipe, because
  // its template id is read directly.
  for (const HomeSlotData& slot : controller->GetValidSummaryHomeSlots()) {
    config->Selected.insert(slot.Recipe->TemplateId());
  }
  ShowCookingPanel(CookingPanelTypes::RecipesBook, config);
}

}  // namespace Parts
