#pragma once

#include "parts/dormant/cooking/model/dishes/MiniGamesWrapperBase.h"

namespace Parts {

struct CookingMiniGameResult {
  std::optional<RecipeData> Recipe;
  std::shared_ptr<PlayerMiniGames> StartingConfig;
  std::shared_ptr<PlayerMiniGameResult> Result;  // null if the server sent none
  std::int32_t PreviousDishScore = 0;
  float BonusPercent = 0;
  bool Failed = false;
  std::shared_ptr<HeldSoftCurrency> Winnings;  // off the counters; release them when the player has seen the result

  bool IsScoreGreaterThanPrevious() const { return PreviousDishScore < (Result ? Result->ScoreGame : 0); }
};

// Cooks one of the player's recipes.
class CookingMiniGamesWrapper : public MiniGamesWrapperBase<CookingMiniGameResult> {
 public:
  using MiniGamesWrapperBase::MiniGamesWrapperBase;

 protected:
  Promise<> RequestBeforeStartMiniGames() override;
  Promise<ServerAnswer> RequestAfterEndMiniGames(bool failed, const std::vector<std::int32_t>& bonuses) override;
  Promise<CookingMiniGameResult> ReturnResultObject() override;
};

}  // namespace Parts
