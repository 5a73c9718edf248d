#include "parts/dormant/cooking/model/dishes/CookingMiniGamesWrapper.h"

#include "framework/net/INetworkClient.h"
#include "parts/dormant/cooking/model/CookingRequests.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"

namespace Parts {

Promise<> CookingMiniGamesWrapper::RequestBeforeStartMiniGames() {
  if (!CookingRecipesController.CanPrepareDish(RecipeData)) return Promise<>::Rejected("not enough energy for dish");
  return Network.Send(CookingRecipeMiniGameBeginMessage(RecipeData->TemplateId()));
}

Promise<> CookingMiniGamesWrapper::RequestAfterEndMiniGames(bool failed, const std::vector<std::int32_t>& bonuses) {
  return Network.Send(CookingMiniGameEndMessage(failed, bonuses));
}

Promise<CookingMiniGameResult> CookingMiniGamesWrapper::ReturnResultObject() {
  return Promise<CookingMiniGameResult>::Resolved(CookingMiniGameResult{
      RecipeData, CopyPlayerMiniGames, CopyMiniGameResult, PreviousDishScore, PlayerBonusPercent, Failed});
}

}  // namespace Parts
