/*
 * Keeps a dish model on show that matches the controller's current home slot. The preloader looks
 * the recipe up anew on each change, and either hands a copy of it to the bundle loader or falls
 * back to the default object. The loader takes the file id from the recipe's static item and gives
 * the new instance a neutral pose. Subscriptions made in OnEnable() are undone in OnDisable(), so
 * the two must stay in step.
 */
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/assets/views/ObjectLoader.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"
#include "parts/dormant/cooking/view/recipes/RecipeSlot.h"
#include "parts/dormant/homeroll/model/HomeRollExtensions.h"

// The model of the dish of the day on the home screen.

namespace Parts {

// Marks the root of a model, which can be any template.
class DishModelRoot : public Component {};

class CookingRollAttackBundleLoader : public BundleLoader<const RecipeData, DishModelRoot> {
 protected:
  std::uint64_t GetFileId(const RecipeData& recipe) const override {
    return StaticItemExtensions::GetIconAsset3dId(recipe.StaticItem.get());
  }
  Ref<DishModelRoot> InstantiateInstance(SceneObject* asset) override {
    // The marker is added to the copy, so the template itself needs no such component.
    return &ResourceManager::Instantiate(*asset, &Host(), false).AddComponent<DishModelRoot>();
  }
  void SetupBundle(const std::shared_ptr<const RecipeData>&, DishModelRoot& instance) override {
    // A position, scale or rotation saved in the template would otherwise shift the model from its
    // place.
    instance.Host().Rect().SetAnchoredPosition({});
    instance.Host().Rect().SetScale({1, 1});
    instance.Host().Rect().SetRotation(0);
  }
};

// Shows the model of the recipe in the first home slot, or a default object if there is none.
class CookingRollAttackPreloader : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct CookingRollAttackPreloaderType;

  void OnChanged();

  Ref<SceneObject> _defaultItem;
  Ref<RecipeStars> _recipeStars;
  Ref<CookingRollAttackBundleLoader> _bundleLoader;
};

TYPE(DishModelRoot, Component) {}
TYPE(CookingRollAttackBundleLoader, ObjectLoader) {}
TYPE(CookingRollAttackPreloader, Component) {
  Field("_defaultItem", &CookingRollAttackPreloader::_defaultItem);
  // Optional, hence the null check in OnChanged(). The other two are used unchecked and must be
  // assigned.
  Field("_recipeStars", &CookingRollAttackPreloader::_recipeStars).Optional();
  Field("_bundleLoader", &CookingRollAttackPreloader::_bundleLoader);
}

void CookingRollAttackPreloader::OnEnable() {
  // The subscriptions report only later changes, so the current state is shown first.
  OnChanged();
  if (auto* cooking = PartsContainer::Get<CookingRecipesController>()) {
    cooking->OnIdleChanged().Subscribe(this, &CookingRollAttackPreloader::OnChanged);
    cooking->OnPlayerRecipesChanged().Subscribe(this, &CookingRollAttackPreloader::OnChanged);
  }
}

void CookingRollAttackPreloader::OnDisable() {
  if (auto* cooking = PartsContainer::Get<CookingRecipesController>()) {
    cooking->OnIdleChanged().Unsubscribe(this, &CookingRollAttackPreloader::OnChanged);
    cooking->OnPlayerRecipesChanged().Unsubscribe(this, &CookingRollAttackPreloader::OnChanged);
  }
  // Nothing is left on show while disabled; the next OnEnable() builds the view again from the
  // current recipe.
  _bundleLoader->Clear();
  _defaultItem->SetActive(false);
}

void CookingRollAttackPreloader::OnChanged() {
  const auto* cooking = PartsContainer::Get<CookingRecipesController>();
  const auto slot = cooking == nullptr ? std::nullopt : cooking->GetHomeDishOfDaySlot();
  const std::optional<RecipeData> recipe = slot ? slot->Recipe : std::nullopt;
  if (_recipeStars) _recipeStars->Setup(recipe);
  // The order of the tests matters: the first relies on TemplateIdOf() giving 0 for an absent
  // recipe, and so keeps the second from dereferencing it. A recipe whose asset id is 0 still has
  // its stars set up, but the default object stands in for the dish.
  const bool hasModel =
      RecipeData::TemplateIdOf(recipe) != 0 && StaticItemExtensions::GetIconAsset3dId(recipe->StaticItem.get()) != 0;
  _defaultItem->SetActive(!hasModel);
  if (hasModel) {
    _bundleLoader->LoadBundleAsync(std::make_shared<const RecipeData>(*recipe));
  } else {
    _bundleLoader->Clear();
  }
}

}  // namespace Parts
