#pragma once

#include "game/flow/Actions.h"
#include "game/net/Request.h"
#include "game/seasons/rankings/model/GlobalRankings.h"

namespace Zemlo {

struct GetGuildsRankingMessage : Messages::Request<"guild/getguildrankings"> {};
struct GetPlayersRankingMessage : Messages::Request<"player/getplayerrankings", Messages::Text<"ranking_kind">> {
  using Request::Request;
};

// Requests the global rankings. The answers update the live data. Nothing happens without a network client.
struct RankingsLogic {
  static void GetGuildsRanking(Finished onFinish);
  static void GetPlayersRanking(PlayersRankingSortingType sorting, Finished onFinish);
};

}  // namespace Zemlo
