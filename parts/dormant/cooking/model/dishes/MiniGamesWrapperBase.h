#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Promise.h"
#include "parts/dormant/cooking/model/data/PlayerMiniGames.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/dormant/cooking/model/recipes/RecipeData.h"

namespace Parts {

class CookingRecipesController;
class ICookingMiniGamesGameplayModel;

// One dish: asks the server to begin, plays the recipe's mini-games, and reports how they went, after a lost connection
// once more. Create it with std::make_shared and play it once. It keeps itself alive until the dish is finished.
class MiniGamesRun : public std::enable_shared_from_this<MiniGamesRun> {
 public:
  virtual ~MiniGamesRun() = default;
  // `gameplayModel` may be null.
  MiniGamesRun(Parts::CookingRecipesController& controller, ICookingMiniGamesGameplayModel* gameplayModel,
               std::uint64_t recipeId)
      : CookingRecipesController(controller), GameplayModel(gameplayModel), RecipeId(recipeId) {}

 protected:
  virtual Promise<> RequestBeforeStartMiniGames() = 0;
  virtual Promise<ServerAnswer> RequestAfterEndMiniGames(bool failed, const std::vector<std::int32_t>& bonuses) = 0;

  // Resolves when the state below is complete. A failed step rejects it and skips the rest.
  Promise<> Play();

  Parts::CookingRecipesController& CookingRecipesController;
  ICookingMiniGamesGameplayModel* const GameplayModel;
  const std::uint64_t RecipeId;

  std::optional<Parts::RecipeData> RecipeData;
  std::int32_t PreviousDishScore = 0;  // the recipe's best score before this dish

  // Copies of the server's answers. The live data changes with the next dish.
  std::shared_ptr<PlayerMiniGames> CopyPlayerMiniGames;
  std::shared_ptr<PlayerMiniGameResult> CopyMiniGameResult;

  std::int32_t BaseEndScore = 0;
  std::int32_t BonusPercentPerStage = 0;
  float PlayerBonusPercent = 0;  // what the player has earned
  bool Failed = false;
  std::shared_ptr<HeldSoftCurrency> Winnings;  // off the counters until the player has seen the result

 private:
  void SaveStartingValues();
  Promise<> PlayStages();
  void ReportEnd(const std::vector<std::int32_t>& bonuses, const Promise<>& reported);
  void SaveVerdict();
};

// T is the result that the caller gets.
template <class T>
class MiniGamesWrapperBase : public MiniGamesRun {
 public:
  Promise<T> PrepareDish() {
    return Play().Then([this, self = shared_from_this()] { return ReturnResultObject(); });
  }

 protected:
  using MiniGamesRun::MiniGamesRun;

  virtual Promise<T> ReturnResultObject() = 0;
};

}  // namespace Parts
