#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Map.h"

namespace Parts {

class ISetup;

// What it takes to reach a level, and what a recipe of that level yields.
class CookingRecipeLevelUpRequirements : public Bridge {
 public:
  std::int32_t Key = 0;  // the level
  void SetKey(std::int32_t key) { Key = key; }

  std::int64_t RecipeAmount = 0;  // copies of the recipe
  std::int64_t SoftCurrency = 0;
  std::int64_t RewardSoftCurrency = 0;
};

// The levels of the recipes of one quality.
class CookingRecipeData : public Map<std::int32_t, CookingRecipeLevelUpRequirements> {
 public:
  std::int32_t Key = 0;  // the quality
  void SetKey(std::int32_t key) { Key = key; }

  // Both return null if there is no such level.
  std::shared_ptr<CookingRecipeLevelUpRequirements> GetForLevel(std::int32_t level) const { return Get(level); }
  std::shared_ptr<CookingRecipeLevelUpRequirements> GetForNextLevel(std::int32_t currentLevel) const {
    return GetForLevel(currentLevel + 1);
  }
};

class CookingRecipesData : public Map<std::int32_t, CookingRecipeData> {
 public:
  std::shared_ptr<CookingRecipeData> GetByQuality(std::int32_t quality) const { return Get(quality); }
};

// The energy that a dish costs, by quality.
class CookingDishEnergyCost : public Map<std::int32_t, std::int32_t> {};

// The scores that earn rewards in battle, for hosts that have such rewards.
class BattleIdleReward : public Bridge {
 public:
  std::int32_t Key = 0;
  void SetKey(std::int32_t key) { Key = key; }

  std::int32_t DishScore = 0;
};
class BattleIdleRewards : public Map<std::int32_t, BattleIdleReward> {};

// The cooking rules that the server adds to the game's setup. Both return null if it did not.
namespace SetupExtensions {

std::shared_ptr<Parts::CookingDishEnergyCost> CookingDishEnergyCost(const ISetup* setup);
std::shared_ptr<Parts::CookingRecipesData> CookingRecipesData(const ISetup* setup);

}  // namespace SetupExtensions

}  // namespace Parts
