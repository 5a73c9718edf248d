/*
 * Sends the requests for the global rankings and reports success or failure through an optional
 * callback.
 */
#include "game/seasons/rankings/global/RankingsLogic.h"

#include "framework/core/FindService.h"

namespace Zemlo {

namespace {

template <class TMessage>
void RequestRanking(TMessage message, Finished onFinish) {
  auto* client = FindService<INetworkClient>();
  // The callback is not called in this case, so a caller must not rely on it to end a waiting
  // state.
  if (client == nullptr) return;
  const Promise<ServerAnswer> answer = client->Send(std::move(message));
  if (!onFinish) return;
  answer.Then([onFinish] { onFinish(true); });
  answer.Catch([onFinish] { onFinish(false); });
}

}  // namespace

void RankingsLogic::GetGuildsRanking(Finished onFinish) {
  RequestRanking(GetGuildsRankingMessage(), std::move(onFinish));
}

void RankingsLogic::GetPlayersRanking(PlayersRankingSortingType sorting, Finished onFinish) {
  RequestRanking(GetPlayersRankingMessage(PlayersRankings::KeyOf(sorting)), std::move(onFinish));
}

}  // namespace Zemlo
