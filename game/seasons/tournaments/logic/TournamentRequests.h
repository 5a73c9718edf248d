#pragma once

#include "game/net/BattleRequests.h"

namespace Zemlo {

struct GetTournamentBattlesMessage : Messages::Request<"tournament/getlist"> {};  // updates the calendars
struct TournamentMoveMessage : Messages::BattleMoveMessage {
  TournamentMoveMessage(std::int32_t multiplier, std::int32_t line, std::int64_t battleId, RollSlotType forcedMove,
                        bool isAuto)
      : BattleMoveMessage(multiplier, line, battleId, forcedMove, isAuto, "tournament/move") {}
};
// For watching a battle. No screen offers it.
struct ClaimSpectatorRewardMessage
    : Messages::Request<"tournament/claimobserveskirmishenergy", Messages::Number<"battle_id">> {
  using Request::Request;
};

}  // namespace Zemlo
