/*
 * Maps short data keys to the cooking rules and fetches those rules from a setup whose class does
 * not declare them. A missing setup or key gives null, so callers have to check.
 */
#include "parts/dormant/cooking/model/data/CookingSetup.h"

#include "parts/core/contracts/SeasonContracts.h"
#include "parts/dormant/cooking/model/data/FeatureMember.h"

namespace Parts {

TYPE(CookingRecipeLevelUpRequirements, Bridge) {
  Member("dup", &CookingRecipeLevelUpRequirements::RecipeAmount);
  Member("sc", &CookingRecipeLevelUpRequirements::SoftCurrency);
  Member("rwsc", &CookingRecipeLevelUpRequirements::RewardSoftCurrency);
}
TYPE(BattleIdleReward, Bridge) {
  Member("dish_score", &BattleIdleReward::DishScore);
}

std::shared_ptr<CookingDishEnergyCost> SetupExtensions::CookingDishEnergyCost(const ISetup* setup) {
  // Inside SetupExtensions the bare name finds this function, so the class has to be written with
  // Parts::.
  return FeatureMember<std::shared_ptr<Parts::CookingDishEnergyCost>>(setup, "cooking_dish_en_cost");
}
std::shared_ptr<CookingRecipesData> SetupExtensions::CookingRecipesData(const ISetup* setup) {
  return FeatureMember<std::shared_ptr<Parts::CookingRecipesData>>(setup, "cooking_recipes_data");
}

}  // namespace Parts
