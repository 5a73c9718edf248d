/*
 * Shows what the next level of a recipe costs and brings, and asks the controller to raise it.
 * Setup takes the recipe from the config, and RefreshData reads it anew and fills both columns of
 * the comparison. LevelUp checks the requirements, starts the change and announces the success. It
 * does not touch the texts itself: they follow when RefreshData runs again.
 */
#include "engine/base/Type.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"
#include "parts/dormant/cooking/view/CookingPanelTypes.h"
#include "parts/dormant/cooking/view/CookingView.h"
#include "parts/dormant/cooking/view/levels/CookingRecipeLevelUpPanelConfig.h"
#include "parts/dormant/cooking/view/recipes/RecipeSlot.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Parts {

// Compares a recipe's level with the next one, and raises it.
class CookingRecipeLevelUpPanel
    : public CookingView<GamePanel<PartsPanelSettings>, &CookingRecipesController::OnPlayerRecipesChanged,
                         &CookingRecipesController::OnPlayerDataChanged> {
 public:
  using Config = CookingRecipeLevelUpPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void RefreshData() override;
  void LevelUp();

 private:
  friend struct CookingRecipeLevelUpPanelType;

  Ref<RecipeSlot> _slot;
  Ref<TextSetter> _requiredDuplicates;    // {0}: owned, {1}: needed
  Ref<TextSetter> _requiredSoftCurrency;  // {0}: owned, {1}: needed
  Ref<TextSetter> _currentLevelText;
  Ref<TextSetter> _nextLevelText;
  Ref<TextSetter> _currentRewardSoftCurrency;
  Ref<TextSetter> _nextRewardSoftCurrency;
  BoolMultiSwitchProperty _isRewardSoftCurrencyGreater;
  NumberMultiSwitchProperty _maxScore;  // the most stars at the next level
  BoolMultiSwitchProperty _isMaxScoreGreater;
  BoolMultiSwitchProperty _hasEnoughDuplicates;
  BoolMultiSwitchProperty _hasEnoughSoftCurrency;
  BoolMultiSwitchProperty _maxLevelReached;
  Event<> _onLevelUp;  // the recipe has reached the next level

  // A snapshot, replaced by the controller's current data at each refresh.
  std::optional<RecipeData> _recipe;
};

TYPE(CookingRecipeLevelUpPanel, GamePanel<PartsPanelSettings>) {
  Field("_slot", &CookingRecipeLevelUpPanel::_slot);
  Field("_requiredDuplicates", &CookingRecipeLevelUpPanel::_requiredDuplicates);
  Field("_requiredSoftCurrency", &CookingRecipeLevelUpPanel::_requiredSoftCurrency);
  Field("_currentLevelText", &CookingRecipeLevelUpPanel::_currentLevelText);
  Field("_nextLevelText", &CookingRecipeLevelUpPanel::_nextLevelText);
  Field("_currentRewardSoftCurrency", &CookingRecipeLevelUpPanel::_currentRewardSoftCurrency);
  Field("_nextRewardSoftCurrency", &CookingRecipeLevelUpPanel::_nextRewardSoftCurrency);
  Field("_isRewardSoftCurrencyGreater", &CookingRecipeLevelUpPanel::_isRewardSoftCurrencyGreater);
  Field("_maxScore", &CookingRecipeLevelUpPanel::_maxScore);
  Field("_isMaxScoreGreater", &CookingRecipeLevelUpPanel::_isMaxScoreGreater);
  Field("_hasEnoughDuplicates", &CookingRecipeLevelUpPanel::_hasEnoughDuplicates);
  Field("_hasEnoughSoftCurrency", &CookingRecipeLevelUpPanel::_hasEnoughSoftCurrency);
  Field("_maxLevelReached", &CookingRecipeLevelUpPanel::_maxLevelReached);
  Event("_onLevelUp", &CookingRecipeLevelUpPanel::_onLevelUp);
  Handler("LevelUp", &CookingRecipeLevelUpPanel::LevelUp);
}

void CookingRecipeLevelUpPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  // A config that is null or of another type gives a null pointer here, and the panel then has no
  // recipe.
  const auto given = std::dynamic_pointer_cast<const Config>(config);
  _recipe = given ? given->Recipe : std::nullopt;
  RefreshData();
}

void CookingRecipeLevelUpPanel::RefreshData() {
  const auto* controller = Controller();
  // Without a controller the panel keeps what it showed before.
  if (controller == nullptr) return;
  // Has to come before the level is read, or the panel would go on showing the old level after a
  // level-up.
  if (_recipe) _recipe = controller->GetRecipe(_recipe->TemplateId());
  _slot->Setup(_recipe, /*isSelected=*/false);
  // Level 0 stands for no recipe, so the panel then compares 0 with 1.
  const std::int32_t level = _recipe ? PlayerItemExtensions::RecipeLevel(_recipe->Item.get()) : 0;
  // Used only for the reward in the left part of the comparison. The costs below come from `next`.
  const RecipeLevelUpRequirements current = controller->GetLevelUpRequirementsForLevel(_recipe, level);
  const RecipeLevelUpRequirements next = controller->GetLevelUpRequirements(_recipe);

  _requiredDuplicates->SetText(next.DuplicateOwned(), next.DuplicatesCost);
  _requiredSoftCurrency->SetText(next.SoftCurrencyOwned(), next.SoftCurrencyCost);
  _hasEnoughDuplicates = next.HasEnoughDuplicates();
  _hasEnoughSoftCurrency = next.HasEnoughSoftCurrency();
  _maxLevelReached = next.MaxLevelReached();
  _currentLevelText->SetText(level);
  // Not capped: at the highest level it still counts one further, and _maxLevelReached marks that
  // case.
  _nextLevelText->SetText(level + 1);

  // Gives 0 without a recipe, so both levels compare as equal.
  const auto starsAt = [&](std::int32_t ofLevel) {
    return _recipe ? StaticItemExtensions::GetMaxStars(_recipe->StaticItem.get(), ofLevel) : 0;
  };
  _maxScore = starsAt(level + 1);
  // Needs a real gain. For a recipe at level 3 that allows 4 stars at both level 3 and level 4,
  // the switch is off and _maxScore is 4. With 5 stars at level 4 it is on and _maxScore is 5.
  _isMaxScoreGreater = starsAt(level) < starsAt(level + 1);
  _currentRewardSoftCurrency->SetText(current.RewardSoftCurrency);
  _nextRewardSoftCurrency->SetText(next.RewardSoftCurrency);
  // Strict as well: rewards of 100 and 120 turn the switch on, 100 and 100 leave it off.
  _isRewardSoftCurrencyGreater = current.RewardSoftCurrency < next.RewardSoftCurrency;
}

void CookingRecipeLevelUpPanel::LevelUp() {
  auto* controller = Controller();
  if (controller == nullptr) return;
  // Asked again at the click, because the switches only show the state of the last refresh.
  if (!controller->GetLevelUpRequirements(_recipe).FulfillAllRequirements()) {
    ShowCookingAlert(Localize("RECIPE_LEVEL_UP_NOT_POSSIBLE"));
    return;
  }
  const Promise<> isRaised = controller->LevelUpRecipe(_recipe);
  // Uses nothing of the panel, so it is registered without an owner.
  isRaised.Then([] { ShowCookingAlert(Localize("RECIPE_LEVEL_UP_SUCCESS")); });
  // Touches a member, so the panel is passed along as the owner of the callback.
  isRaised.Then(this, [this] { _onLevelUp.Invoke(); });
}

}  // namespace Parts
