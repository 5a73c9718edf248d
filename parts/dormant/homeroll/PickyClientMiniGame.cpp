/*
 * Sends the two requests that frame the cooking of a picky order and packs up the outcome.
 */
#include "parts/dormant/homeroll/PickyClientMiniGame.h"

#include "framework/net/SendRequest.h"
#include "parts/dormant/cooking/model/CookingRequests.h"
#include "parts/dormant/homeroll/HomeRollRequests.h"

namespace Parts {

Promise<> PickyClientMiniGamesWrapper::RequestBeforeStartMiniGames() {
  return SendRequest<PickyClientMiniGameBeginMessage>(_slotId);
}

Promise<ServerAnswer> PickyClientMiniGamesWrapper::RequestAfterEndMiniGames(bool failed,
                                                                            const std::vector<std::int32_t>& bonuses) {
  return SendRequest<CookingMiniGameEndMessage>(failed, bonuses);
}

// Copies what the wrapper holds at this moment, so the game must be over when it runs. The
// multiplier is the one given to the constructor. No request is sent, so the promise is already
// resolved when it is returned.
Promise<PickyClientMiniGameResult> PickyClientMiniGamesWrapper::ReturnResultObject() {
  PickyClientMiniGameResult result;
  result.Recipe = RecipeData;
  result.StartingConfig = CopyPlayerMiniGames;
  result.Result = CopyMiniGameResult;
  result.PreviousDishScore = PreviousDishScore;
  result.BonusPercent = PlayerBonusPercent;
  result.Failed = Failed;
  result.Winnings = Winnings;
  result.Multiplier = _multiplier;
  return Promise<PickyClientMiniGameResult>::Resolved(std::move(result));
}

}  // namespace Parts
