/*
 * Adapts the shared cooking mini-games to a picky client's order by replacing the start request,
 * the end request and the result object.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "parts/dormant/cooking/model/dishes/CookingMiniGamesWrapper.h"

namespace Parts {

// Adds the multiplier to the common result, so that the receiver does not need the wrapper to
// learn it.
struct PickyClientMiniGameResult : CookingMiniGameResult {
  std::int32_t Multiplier = 0;  // of the order
};

// Cooks the dish that a picky client has ordered.
class PickyClientMiniGamesWrapper : public MiniGamesWrapperBase<PickyClientMiniGameResult> {
 public:
  PickyClientMiniGamesWrapper(Parts::CookingRecipesController& controller, ICookingMiniGamesGameplayModel* model,
                              std::uint64_t recipeId, std::int32_t slotId, std::int32_t multiplier)
      : MiniGamesWrapperBase(controller, model, recipeId), _slotId(slotId), _multiplier(multiplier) {}

 protected:
  Promise<> RequestBeforeStartMiniGames() override;
  Promise<ServerAnswer> RequestAfterEndMiniGames(bool failed, const std::vector<std::int32_t>& bonuses) override;
  Promise<PickyClientMiniGameResult> ReturnResultObject() override;

 private:
  // Sent with the start request only; the end request names no slot.
  const std::int32_t _slotId;  // from 1
  const std::int32_t _multiplier;
};

}  // namespace Parts
