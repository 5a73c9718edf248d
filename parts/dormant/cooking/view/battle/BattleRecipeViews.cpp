/*
 * Shows the recipe on a battle line, opens the recipe book to change it, and shows what a line
 * asks for. A slot remembers its battle and line from Setup and asks the controller anew at each
 * refresh. A pick in the book goes to the controller, and the slot redraws when the controller
 * raises one of its events. The view of the requirements follows no events and reads the line only
 * in Setup.
 */
#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "parts/dormant/cooking/view/CookingPanelTypes.h"
#include "parts/dormant/cooking/view/CookingView.h"
#include "parts/dormant/cooking/view/RecipeTags.h"
#include "parts/dormant/cooking/view/book/CookingRecipesBookPanel.h"
#include "parts/view/widgets/GameViews.h"

namespace Parts {

// The recipe that the player has equipped on a battle line.
class BattleRecipeSlot : public CookingView<BattleLineSlotExtension, &CookingRecipesController::OnBattleRecipeChanged,
                                            &CookingRecipesController::OnIdleChanged> {
 public:
  void Setup(const std::shared_ptr<IBattle>& battle, std::int32_t lineIndex) override;
  void RefreshData() override;
  void ChangeSelection();  // opens the book
  // Static, so that the book's callback can run after the slot that opened the book is gone.
  static void SelectBattleRecipe(const IBattle& battle, std::int32_t lineIndex, const RecipeData& recipe);

 private:
  friend struct BattleRecipeSlotType;

  Ref<RecipeSlot> _recipe;
  BoolMultiSwitchProperty _isRecipeValid;
  Ref<GenericTimerBehaviour> _timer;
  Ref<TextSetter> _softCurrencyAccumulated;
  Ref<TextSetter> _scoreAccumulated;  // always -1: battles report no score of a recipe yet

  std::shared_ptr<IBattle> _battle;
  std::int32_t _lineIndex = 0;
};

// What a battle line asks of a recipe.
class BattlePreviewLineRecipeKind : public BattleLineSlotExtension {
 public:
  void Setup(const std::shared_ptr<IBattle>& battle, std::int32_t lineIndex) override;

 private:
  friend struct BattlePreviewLineRecipeKindType;

  Ref<Label> _kind;
  NumberMultiSwitchProperty _quality;  // 0: any
  std::int32_t _spacesCount = 3;       // between two tags
};

// Tells the player to pick a valid recipe.
class BattleButtonIsRecipeNotValidSender : public Component {
 public:
  void SendEvent() { ShowCookingAlert("Pick valid recipe"); }
};

TYPE(BattleRecipeSlot, Component) {
  Field("_recipe", &BattleRecipeSlot::_recipe);
  Field("_isRecipeValid", &BattleRecipeSlot::_isRecipeValid);
  Field("_timer", &BattleRecipeSlot::_timer);
  Field("_softCurrencyAccumulated", &BattleRecipeSlot::_softCurrencyAccumulated);
  Field("_scoreAccumulated", &BattleRecipeSlot::_scoreAccumulated).Optional();
  Handler("ChangeSelection", &BattleRecipeSlot::ChangeSelection);
}
TYPE(BattlePreviewLineRecipeKind, Component) {
  Field("_kind", &BattlePreviewLineRecipeKind::_kind);
  Field("_quality", &BattlePreviewLineRecipeKind::_quality);
  Field("_spacesCount", &BattlePreviewLineRecipeKind::_spacesCount);
}
TYPE(BattleButtonIsRecipeNotValidSender, Component) {
  Handler("SendEvent", &BattleButtonIsRecipeNotValidSender::SendEvent);
}

// Both fields must be set before the refresh, which reads them. A refresh on enabling that comes
// before this call works with a null battle.
void BattleRecipeSlot::Setup(const std::shared_ptr<IBattle>& battle, std::int32_t lineIndex) {
  _battle = battle;
  _lineIndex = lineIndex;
  RefreshData();
}

void BattleRecipeSlot::RefreshData() {
  const auto* controller = Controller();
  const auto data = controller == nullptr ? std::nullopt : controller->GetBattleRecipe(_battle.get(), _lineIndex);
  // A line can have a recipe without a slot. The timer and the currency then get 0.
  const PlayerIdleSlot* slot = data ? data->Slot.get() : nullptr;
  _recipe->Setup(data ? std::optional(data->Recipe) : std::nullopt, /*isSelected=*/false);
  _isRecipeValid = data.has_value();
  _timer->SetTimer(&PartsContainer::GetCurrentTimestamp, slot == nullptr ? 0 : slot->EndTimestamp.Value());
  _softCurrencyAccumulated->SetText(slot == nullptr ? 0 : slot->RewardCount.Value());
  if (_scoreAccumulated) _scoreAccumulated->SetText(-1);
}

void BattleRecipeSlot::ChangeSelection() {
  const auto* controller = Controller();
  if (controller == nullptr) return;
  const RequiredTagsAndQuality required = controller->GetTagsForLineIndex(_battle.get(), _lineIndex);
  const auto config = std::make_shared<CookingRecipesBookPanelConfig>();
  // Tags decide what the book lists: with tags only the player's matching recipes, without them
  // all recipes, and then the quality does not filter.
  config->Tags = required.Tags;
  config->RequiredQuality = required.Quality;
  // The book may be a screen that closes this slot.
  config->OnSelected = [battle = _battle, line = _lineIndex](const RecipeData& recipe) {
    if (battle) SelectBattleRecipe(*battle, line, recipe);
  };
  config->ShowSelectButton = true;
  const auto current = controller->GetBattleRecipe(_battle.get(), _lineIndex);
  // The preview offers no pick for recipes in this set, so the line's current one cannot be chosen
  // again. Id 0 stands for a recipe without a static item and is left out.
  if (current && current->Recipe.TemplateId() != 0) config->Selected.insert(current->Recipe.TemplateId());
  ShowCookingPanel(CookingPanelTypes::RecipesBook, config);
}

void BattleRecipeSlot::SelectBattleRecipe(const IBattle& battle, std::int32_t lineIndex, const RecipeData& recipe) {
  // Nothing is redrawn here: slots follow when the controller raises its event.
  if (auto* controller = Controller()) controller->SetSelectedRecipe(battle, lineIndex, recipe);
}

void BattlePreviewLineRecipeKind::Setup(const std::shared_ptr<IBattle>& battle, std::int32_t lineIndex) {
  const auto* controller = PartsContainer::Get<CookingRecipesController>();
  // Without a controller, the label and the quality keep what they showed before.
  if (controller == nullptr) return;
  const RequiredTagsAndQuality required = controller->GetTagsForLineIndex(battle.get(), lineIndex);
  _quality = required.Quality.value_or(0);
  // A negative count would turn into a huge size, so it is raised to 0. With 3 and the
  // untranslated tags hot and sweet, the label reads #hot, three spaces, #sweet.
  const std::string separator(static_cast<std::size_t>(std::max(0, _spacesCount)), ' ');
  _kind->SetText(JoinTags(required.Tags, separator, "#"));
  // A line that asks for a quality alone hides the label but still sets the quality switch.
  _kind->Host().SetActive(!required.Tags.empty());
}

}  // namespace Parts
