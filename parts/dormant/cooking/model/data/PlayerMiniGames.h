#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Array.h"

namespace Parts {

// A dish that a picky client has ordered.
class PickySlot : public Bridge {
 public:
  std::int32_t Index = 0;
  void SetIndex(std::int32_t index) { Index = index; }

  std::uint64_t RecipeId = 0;
  std::int64_t ExpireTimestamp = 0;
  std::int64_t RewardSoftCurrency = 0;
  std::int32_t Multiplier = 0;
};

// The dish that the player is cooking, and the orders that wait.
class PlayerMiniGames : public Bridge {
 public:
  Primitive<std::int32_t> BonusPercent;  // the most that each stage can add
  Primitive<std::uint64_t> CurrentRecipeId;
  Primitive<std::int32_t> CurrentPickyNo;
  Primitive<std::int32_t> BaseScore;
  Primitive<std::int64_t> BaseSoftCurrency;
  std::shared_ptr<Array<PickySlot>> PickySlots;
};

// The server's verdict on the last dish.
class PlayerMiniGameResult : public Bridge {
 public:
  std::int32_t MaxScoreRecipe = 0;  // the best so far, including this dish
  std::int32_t ScoreGame = 0;
  std::int64_t SoftCurrencyReward = 0;
  std::int32_t MaxStarsRecipe = 0;
  std::int32_t ScoreStars = 0;
};

}  // namespace Parts
