/*
 * Fills the widgets of a recipe slot and reports a selection to whoever set the slot up. Setup
 * stores the recipe and the callback first, because ShowItem and ShowProgress read the stored
 * recipe, and ends by switching the slot's object on or off. The item's texts and icons come from
 * the recipe itself, the progress towards the next level from the recipes controller. Select hands
 * the stored recipe to the callback.
 */
#include "parts/dormant/cooking/view/recipes/RecipeSlot.h"

#include <algorithm>

#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "parts/core/controller/GameBridges.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"

namespace Parts {

ENUM_AS(RecipeProgressStates, RecipeSlot::ProgressState, Normal, Upgrade, Max);

TYPE(RecipeStars, Component) {
  Field("_starsEnabled", &RecipeStars::_starsEnabled);
}
// The code tests the fields marked Optional for null before use. _name, _kind, _level, _power and
// _quality are dereferenced untested, so they must be bound.
TYPE(RecipeSlot, Component) {
  Field("_image", &RecipeSlot::_image);
  Field("_duplicatesImage", &RecipeSlot::_duplicatesImage).Optional();
  Field("_name", &RecipeSlot::_name);
  Field("_kind", &RecipeSlot::_kind);
  Field("_level", &RecipeSlot::_level);
  Field("_power", &RecipeSlot::_power);
  Field("_owned", &RecipeSlot::_owned);
  Field("_selected", &RecipeSlot::_selected);
  Field("_quality", &RecipeSlot::_quality);
  Field("_progress", &RecipeSlot::_progress).Optional();
  Field("_progressText", &RecipeSlot::_progressText).Optional();
  Field("_qualitySwitch", &RecipeSlot::_qualitySwitch);
  Field("_state", &RecipeSlot::_state);
  Field("_softCurrencyRewardText", &RecipeSlot::_softCurrencyRewardText).Optional();
  Field("_stars", &RecipeSlot::_stars).Optional();
  Handler("Select", &RecipeSlot::Select);
}

namespace {

// Shows the number only if there is one.
void ShowCount(TextSetter& text, std::int64_t count) {
  text.Host().SetActive(count > 0);
  text.SetText(count);
}

// File 0 stands for no icon and clears the image, so that a slot set up again does not keep its
// earlier picture.
void ShowIcon(const Ref<AssetImage>& image, std::uint64_t file) {
  if (!image) return;
  if (file == 0) {
    image->Clear();
  } else {
    image->LoadAssetAsync(file);
  }
}

}  // namespace

void RecipeStars::Setup(const std::optional<RecipeData>& recipe) {
  _starsEnabled = recipe ? PlayerItemExtensions::RecipeStars(recipe->Item.get()) : 0;
}

// Without a recipe the widgets are still reset before the object is hidden. Leaving out onSelected
// drops the callback of an earlier Setup.
void RecipeSlot::Setup(const std::optional<RecipeData>& recipe, bool isSelected, OnSelected onSelected) {
  _recipe = recipe;
  _onSelected = std::move(onSelected);
  _owned = recipe && recipe->IsOwned();
  _selected = isSelected;
  ShowItem();
  ShowProgress();
  if (_stars) _stars->Setup(recipe);
  Host().SetActive(recipe.has_value());
}

void RecipeSlot::ShowItem() {
  const IPlayerItem* item = _recipe ? _recipe->Item.get() : nullptr;
  const IStaticItem* staticItem = _recipe ? _recipe->StaticItem.get() : nullptr;
  const std::uint64_t icon = staticItem == nullptr ? 0 : staticItem->IconAssetId();
  ShowIcon(_image, icon);
  ShowIcon(_duplicatesImage, icon);
  _name->SetText(staticItem == nullptr ? "" : Localize(staticItem->GetNameTag()));
  // Joins the tags with commas: "a" and "b" become "a, b", and no tags give an empty text.
  std::string tags;
  for (const std::string& tag : StaticItemExtensions::GetBattleTags(staticItem))
    tags += (tags.empty() ? "" : ", ") + tag;
  _kind->SetText(tags);
  ShowCount(*_level, PlayerItemExtensions::RecipeLevel(item));
  ShowCount(*_power, PlayerItemExtensions::RecipeDishScore(item));
  _quality->SetText(staticItem == nullptr ? "" : StaticItemExtensions::RecipeQualityTranslated(staticItem));
  _qualitySwitch = staticItem == nullptr ? 0 : staticItem->GetQuality();
}

void RecipeSlot::ShowProgress() {
  const auto* controller = PartsContainer::Get<CookingRecipesController>();
  // Without the controller the progress widgets keep what they showed before.
  if (controller == nullptr) return;
  const std::int32_t level = _recipe ? PlayerItemExtensions::RecipeLevel(_recipe->Item.get()) : 0;
  if (_softCurrencyRewardText) {
    ShowCount(*_softCurrencyRewardText, controller->GetLevelUpRequirementsForLevel(_recipe, level).RewardSoftCurrency);
  }
  const RecipeLevelUpRequirements next = controller->GetLevelUpRequirements(_recipe);
  const bool isMax = next.MaxLevelReached();
  // Max is tested first, so a recipe at its last level never shows Upgrade, however many copies
  // are left.
  _state = isMax ? ProgressState::Max : next.HasEnoughDuplicates() ? ProgressState::Upgrade : ProgressState::Normal;
  if (_progressText) _progressText->SetText(next.DuplicateOwned(), next.DuplicatesCost);
  if (!_progress) return;
  // A level that needs no copies is complete.
  const bool isComplete = isMax || next.HasEnoughDuplicates();
  // The casts keep the fraction: 3 of 4 copies fill the bar to 0.75.
  _progress->SetValue(isComplete ? 1
                                 : static_cast<float>(next.DuplicateOwned()) / static_cast<float>(next.DuplicatesCost));
}

void RecipeSlot::Select() {
  const auto onSelected = _onSelected;  // the callback may set up this slot again
  // Calling an empty std::function throws, and Setup stores an empty one by default, so it is
  // tested here.
  if (_owned && _recipe && onSelected) onSelected(*_recipe);
}

}  // namespace Parts
