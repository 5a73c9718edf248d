/*
 * Supplies the steps that MiniGamesRun::Play and PrepareDish leave open for a recipe: the request
 * that begins the dish, the report of its end, and the result built from the state that the run
 * has gathered.
 */
#include "parts/dormant/cooking/model/dishes/CookingMiniGamesWrapper.h"

#include "framework/net/SendRequest.h"
#include "parts/dormant/cooking/model/CookingRequests.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"

namespace Parts {

Promise<> CookingMiniGamesWrapper::RequestBeforeStartMiniGames() {
  // A rejection here makes Play skip the games and the report, so nothing is sent.
  if (!CookingRecipesController.CanPrepareDish(RecipeData)) return Promise<>::Rejected("not enough energy for dish");
  return SendRequest<CookingRecipeMiniGameBeginMessage>(RecipeData->TemplateId());
}

Promise<ServerAnswer> CookingMiniGamesWrapper::RequestAfterEndMiniGames(bool failed,
                                                                        const std::vector<std::int32_t>& bonuses) {
  return SendRequest<CookingMiniGameEndMessage>(failed, bonuses);
}

Promise<CookingMiniGameResult> CookingMiniGamesWrapper::ReturnResultObject() {
  // The values are matched by position, so their order must follow the fields of
  // CookingMiniGameResult.
  return Promise<CookingMiniGameResult>::Resolved(CookingMiniGameResult{
      RecipeData, CopyPlayerMiniGames, CopyMiniGameResult, PreviousDishScore, PlayerBonusPercent, Failed, Winnings});
}

}  // namespace Parts
