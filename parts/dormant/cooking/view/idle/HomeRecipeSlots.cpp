/*
 * Shows the dish of the day in two layouts, one with the home slots in a list that folds out and
 * one with a button to a separate panel. Both take the dish from the controller through
 * ShowDishOfTheDay whenever they refresh. The layout with the list also passes the refresh on to
 * its slots.
 */
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "parts/dormant/cooking/view/CookingPanelTypes.h"
#include "parts/dormant/cooking/view/idle/HomeRecipeSlot.h"

namespace Parts {

// The dish of the day, with a list of the home slots that folds out.
class HomeRecipeSlots : public CookingView<Component, &CookingRecipesController::OnIdleChanged> {
 public:
  void RefreshData() override;
  void Toggle() { _slotsVisible = !_slotsVisible; }

 protected:
  void OnEnable() override {
    // The list starts folded each time the object is enabled.
    _slotsVisible = false;
    CookingView::OnEnable();
  }

 private:
  friend struct HomeRecipeSlotsType;

  BoolMultiSwitchProperty _slotsVisible;
  // Setup is not called on these here, so each shows the home slot given by its own _slotNumber
  // field.
  std::vector<Ref<HomeRecipeSlot>> _slots;
  Ref<RecipeSlot> _mainRecipe;
};

// The dish of the day, with the home slots in a panel of their own.
class HomeRecipeSlotsWithPopup : public CookingView<Component, &CookingRecipesController::OnIdleChanged> {
 public:
  void RefreshData() override;
  void ShowIdleRecipesPicker() { ShowCookingPanel(CookingPanelTypes::IdleRecipesPicker); }

 private:
  friend struct HomeRecipeSlotsWithPopupType;
  Ref<RecipeSlot> _mainRecipe;
};

TYPE(HomeRecipeSlots, Component) {
  Field("_slotsVisible", &HomeRecipeSlots::_slotsVisible);
  Field("_slots", &HomeRecipeSlots::_slots);
  Field("_mainRecipe", &HomeRecipeSlots::_mainRecipe);
  Handler("Toggle", &HomeRecipeSlots::Toggle);
}
TYPE(HomeRecipeSlotsWithPopup, Component) {
  Field("_mainRecipe", &HomeRecipeSlotsWithPopup::_mainRecipe);
  Handler("ShowIdleRecipesPicker", &HomeRecipeSlotsWithPopup::ShowIdleRecipesPicker);
}

namespace {

void ShowDishOfTheDay(RecipeSlot& view, const CookingRecipesController* controller) {
  const auto slot = controller == nullptr ? std::nullopt : controller->GetHomeDishOfDaySlot();
  // An empty recipe is passed on as well, so the view does not keep an earlier dish.
  view.Setup(slot ? slot->Recipe : std::nullopt, /*isSelected=*/false);
}

}  // namespace

void HomeRecipeSlots::RefreshData() {
  ShowDishOfTheDay(*_mainRecipe, Controller());
  for (const Ref<HomeRecipeSlot>& slot : _slots) {
    // The slots do not follow the controller's events themselves and depend on this call. Empty
    // entries are skipped.
    if (slot) slot->RefreshData();
  }
}

void HomeRecipeSlotsWithPopup::RefreshData() {
  ShowDishOfTheDay(*_mainRecipe, Controller());
}

}  // namespace Parts
