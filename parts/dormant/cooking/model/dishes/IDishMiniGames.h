#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Promise.h"

namespace Parts {

// The mini-games that a dish is cooked with. A controller of the host implements this.
class IDishMiniGames {
 public:
  struct Outcome {
    bool IsInterrupted = false;
    std::vector<std::int32_t> Bonuses;  // how well each stage went, in percent
  };

  // Resolves when the last stage has ended. Rejects if there are no games for the recipe.
  virtual Promise<Outcome> PlayMiniGames(std::uint64_t gameId, std::uint64_t recipeId, std::int32_t baseEndScore,
                                         std::int32_t bonusPercent) = 0;

 protected:
  ~IDishMiniGames() = default;
};

}  // namespace Parts
