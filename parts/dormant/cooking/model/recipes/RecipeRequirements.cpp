/*
 * Prices a dish or a recipe level from the game setup and compares the price with what the player
 * has. The constructors look the costs up once, while the owned amounts are read at each call from
 * the player and inventory taken at construction. After a change of the setup, a new object is
 * needed.
 */
#include "parts/dormant/cooking/model/recipes/RecipeRequirements.h"

#include "parts/dormant/cooking/model/data/CookingSetup.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"

namespace Parts {

namespace {

// The cost depends on the recipe's quality, not on its level. Without a recipe or its static item
// it is 0.
std::int32_t EnergyFor(const GameplayModel& model, const std::optional<RecipeData>& recipe) {
  if (!recipe || !recipe->StaticItem) return 0;
  const auto costs = SetupExtensions::CookingDishEnergyCost(model.Setup().get());
  return GetOrDefault(costs, recipe->StaticItem->GetQuality());
}

// Goes from the item's quality to the table for that quality, then to the entry for the level. A
// step that finds nothing gives null, which the constructor takes as no level-up.
std::shared_ptr<CookingRecipeLevelUpRequirements> FindLevel(const GameplayModel& model, const StaticModel& staticModel,
                                                            const std::optional<RecipeData>& recipe,
                                                            std::int32_t level) {
  if (!recipe || staticModel.Items() == nullptr) return nullptr;
  const auto data = SetupExtensions::CookingRecipesData(model.Setup().get());
  const auto item = staticModel.Items()->GetItem(recipe->TemplateId());
  const auto levels = data && item ? data->GetByQuality(item->GetQuality()) : nullptr;
  return levels ? levels->GetForLevel(level) : nullptr;
}

}  // namespace

PrepareDishRequirements::PrepareDishRequirements(const GameplayModel& model, const std::optional<RecipeData>& recipe)
    : EnergyCost(EnergyFor(model, recipe)), _player(model.Player()), _inventory(model.PlayerInventory()) {}

// A missing player or inventory fails the check even when the cost is 0.
bool PrepareDishRequirements::HasEnoughEnergy() const {
  return _player && _inventory && _player->Energy.Value() >= EnergyCost;
}

RecipeLevelUpRequirements::RecipeLevelUpRequirements(const GameplayModel& model, const StaticModel& staticModel,
                                                     const std::optional<RecipeData>& recipe, std::int32_t level)
    : _player(model.Player()), _inventory(model.PlayerInventory()), _templateId(RecipeData::TemplateIdOf(recipe)) {
  const auto entry = FindLevel(model, staticModel, recipe, level);
  IsLevelUpAvailable = entry != nullptr;
  if (entry) {
    DuplicatesCost = entry->RecipeAmount;
    SoftCurrencyCost = entry->SoftCurrency;
    RewardSoftCurrency = entry->RewardSoftCurrency;
  }
  // A missing entry alone is not enough: the recipe's level must also be above 0.
  _isMaxLevel = recipe && !entry && PlayerItemExtensions::RecipeLevel(recipe->Item.get()) > 0;
}

std::int64_t RecipeLevelUpRequirements::DuplicateOwned() const {
  const auto item = _inventory ? _inventory->GetItem(_templateId) : nullptr;
  return item ? item->ItemAmount() : 0;
}

std::int64_t RecipeLevelUpRequirements::SoftCurrencyOwned() const {
  return _player ? _player->SoftCurrency.Value() : 0;
}

}  // namespace Parts
