#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/math/Vector2.h"
#include "parts/dormant/cooking/model/recipes/RecipeData.h"

namespace Halvik {
class ILocalization;
}

namespace Parts {

// One home slot as the views see it.
struct HomeSlotData {
  std::int32_t Number = 0;  // from 1; the first one holds the dish of the day
  std::shared_ptr<PlayerIdleSlotWithRecipe> Slot;
  std::optional<RecipeData> Recipe;

  bool Enabled() const { return Slot && Slot->Unlocked.Value(); }
  std::int64_t RewardCount() const { return Slot ? Slot->RewardCount.Value() : 0; }
};

// What a home collection has yielded.
struct IdleClaimSummaryData {
  std::int64_t LastCollected = 0;  // the time of the collection before this one
  std::uint64_t TotalScore = 0;
  ItemConfigs RewardItems;
  ItemConfigs DishCollected;
  std::uint64_t TotalDishCollected = 0;

  ILocalization* Localization = nullptr;
  std::int64_t CurrentTimestamp = 0;
  std::int64_t HomeLimit = 0;

  std::string GetFormattedTime() const;  // how long the dishes took, e.g. "2h 15m"
};

// Raised by the view that has presented a home collection. Until then, the counters hold the collected soft currency
// back, so raise it however the view ends.
struct CollectHomeIdlePresented : IEventData {
  explicit CollectHomeIdlePresented(std::optional<Vector2> animationStartPosition = {})
      : AnimationStartPosition(animationStartPosition) {}
  const std::optional<Vector2> AnimationStartPosition;
};

}  // namespace Parts
