#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/contracts/StaticContracts.h"
#include "parts/dormant/cooking/model/data/PlayerIdle.h"

namespace Parts {

// One recipe as all views see it. A snapshot: views rebuild it when the controller reports a change.
struct RecipeData {
  std::shared_ptr<IPlayerItem> Item;  // null if the player does not own the recipe
  std::shared_ptr<IStaticItem> StaticItem;

  std::uint64_t TemplateId() const { return StaticItem ? StaticItem->Key : 0; }
  bool IsOwned() const { return Item != nullptr; }

  static std::uint64_t TemplateIdOf(const std::optional<RecipeData>& recipe) {
    return recipe ? recipe->TemplateId() : 0;
  }

  bool operator==(const RecipeData&) const = default;
};

// The recipe that the player has equipped on a line of a battle.
struct BattleSlotData {
  std::shared_ptr<PlayerIdleSlot> Slot;  // may be null
  RecipeData Recipe;
};

}  // namespace Parts
