/*
 * Lists the recipes that the controller offers and buys one of them on request. A refresh rebuilds
 * the slots from the current offers and hands each slot its recipe. Buy sends the recipe's key
 * through the controller, and once that has succeeded an alert shows how many copies the player
 * has. Without a controller neither the refresh nor the purchase does anything.
 */
#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/IDevTools.h"
#include "framework/core/InputBlock.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/lists/slots/Slots.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"
#include "parts/dormant/cooking/view/CookingPanelTypes.h"
#include "parts/dormant/cooking/view/CookingView.h"
#include "parts/dormant/cooking/view/RecipeTags.h"

namespace Parts {

// A recipe that can be had for nothing.
class ShopRecipeSlot : public Component {
 public:
  void Setup(std::shared_ptr<IStaticItem> recipe);
  void Buy();

 private:
  friend struct ShopRecipeSlotType;

  // Static, because it runs after the purchase, when the slot may already show another recipe or
  // be gone.
  static void ShowCount(std::uint64_t recipeKey);

  Ref<AssetImage> _image;
  Ref<Label> _name;
  Ref<Label> _kind;
  BoolMultiSwitchProperty _owned;

  std::shared_ptr<IStaticItem> _recipe;
};

// A shop for tests, with all recipes. It uses the server's console, so it only sells in development builds.
class FakeRecipesOffers : public CookingView<Component, &CookingRecipesController::OnPlayerRecipesChanged> {
 public:
  void RefreshData() override;

 private:
  friend struct FakeRecipesOffersType;
  Ref<Slots> _recipes;
};

TYPE(ShopRecipeSlot, Component) {
  Field("_image", &ShopRecipeSlot::_image);
  Field("_name", &ShopRecipeSlot::_name);
  Field("_kind", &ShopRecipeSlot::_kind);
  Field("_owned", &ShopRecipeSlot::_owned);
  Handler("Buy", &ShopRecipeSlot::Buy);
}
TYPE(FakeRecipesOffers, Component) {
  Field("_recipes", &FakeRecipesOffers::_recipes).ListOf<ShopRecipeSlot>();
}

// Null is allowed: it clears the picture and the name, and makes Buy do nothing.
void ShopRecipeSlot::Setup(std::shared_ptr<IStaticItem> recipe) {
  _recipe = std::move(recipe);
  if (_recipe) {
    _image->LoadAssetAsync(_recipe->IconAssetId());
  } else {
    _image->Clear();
  }
  _name->SetText(_recipe ? Localize(_recipe->GetNameTag()) : "");
  _kind->SetText(JoinTags(StaticItemExtensions::GetBattleTags(_recipe.get())));
  _owned = false;
}

void ShopRecipeSlot::Buy() {
  auto* controller = PartsContainer::Get<CookingRecipesController>();
  const auto devTools = Services::Core()->DevTools;
  // The null tests come before Enabled, which is called through the pointer.
  if (_owned || !_recipe || controller == nullptr || !devTools || !devTools->Enabled()) return;
  // The lambda holds a copy of the key and not the slot, so the alert names the count of the
  // recipe that was bought even if Setup has replaced _recipe since.
  BlockInputUntil(controller->BuyRecipe(_recipe->Key)).Then([key = _recipe->Key] { ShowCount(key); });
}

void ShopRecipeSlot::ShowCount(std::uint64_t recipeKey) {
  const auto* controller = PartsContainer::Get<CookingRecipesController>();
  // The recipe is looked up by key only now, after the purchase. The count stays blank if there is
  // no controller, recipe or item.
  const auto recipe = controller == nullptr ? std::nullopt : controller->GetRecipe(recipeKey);
  const std::string count = recipe && recipe->Item ? std::to_string(recipe->Item->ItemAmount()) : "";
  ShowCookingAlert(Format("Fake recipe bought!\nCurren count: {0}", count));
}

void FakeRecipesOffers::RefreshData() {
  const auto* controller = Controller();
  if (controller == nullptr) return;
  const auto offers = controller->GetRecipesOffers();
  // The lambda refers to the local offers, so it must not run after this method has returned.
  _recipes->RebuildSlots<ShopRecipeSlot>(static_cast<int>(offers.size()), [&](ShopRecipeSlot& slot, int index) {
    slot.Setup(offers[static_cast<std::size_t>(index)]);
  });
}

}  // namespace Parts
