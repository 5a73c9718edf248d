/*
 * Answers whether the player can pay for a dish or for a recipe level. Costs are set at
 * construction, while the checks read the balances of the player and inventory held here.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "parts/core/model/GameplayModel.h"
#include "parts/dormant/cooking/model/recipes/RecipeData.h"

namespace Parts {

// What it costs to cook one dish.
class PrepareDishRequirements {
 public:
  PrepareDishRequirements(const GameplayModel& model, const std::optional<RecipeData>& recipe);

  // Being const, it rules out assignment, so another recipe needs a new object.
  const std::int32_t EnergyCost;

  bool HasEnoughEnergy() const;
  bool FulfillAllRequirements() const { return HasEnoughEnergy(); }

 private:
  std::shared_ptr<IPlayer> _player;
  std::shared_ptr<IPlayerInventory> _inventory;
};

// What it costs to raise a recipe to a level.
class RecipeLevelUpRequirements {
 public:
  RecipeLevelUpRequirements(const GameplayModel& model, const StaticModel& staticModel,
                            const std::optional<RecipeData>& recipe, std::int32_t level);

  std::int64_t DuplicatesCost = 0;
  std::int64_t SoftCurrencyCost = 0;
  std::int64_t RewardSoftCurrency = 0;  // what a recipe of that level yields
  bool IsLevelUpAvailable = false;

  std::int64_t DuplicateOwned() const;
  std::int64_t SoftCurrencyOwned() const;
  // Owning exactly the cost is enough: 10 of 10 passes, 9 of 10 does not.
  bool HasEnoughDuplicates() const { return DuplicateOwned() >= DuplicatesCost; }
  bool HasEnoughSoftCurrency() const { return SoftCurrencyOwned() >= SoftCurrencyCost; }
  // Without an entry for the level the costs stay 0 and both amount checks can pass, so
  // IsLevelUpAvailable has to block the level-up.
  bool FulfillAllRequirements() const { return IsLevelUpAvailable && HasEnoughDuplicates() && HasEnoughSoftCurrency(); }
  bool MaxLevelReached() const { return _isMaxLevel; }

 private:
  std::shared_ptr<IPlayer> _player;
  std::shared_ptr<IPlayerInventory> _inventory;
  std::uint64_t _templateId;
  bool _isMaxLevel;
};

}  // namespace Parts
