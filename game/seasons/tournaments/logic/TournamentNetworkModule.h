#pragma once

#include "game/flow/battle/BattleActions.h"
#include "game/net/BattleRequests.h"

namespace Zemlo {

struct GetTournamentBattlesMessage : Messages::Request<"tournament/getlist"> {};
struct TournamentMoveMessage : Messages::BattleMoveMessage {
  TournamentMoveMessage(std::int32_t multiplier, std::int32_t line, std::int64_t battleId, RollSlotType forcedMove,
                        bool isAuto)
      : BattleMoveMessage(multiplier, line, battleId, forcedMove, isAuto, "tournament/move") {}
};
struct ClaimSpectatorRewardMessage
    : Messages::Request<"tournament/claimobserveskirmishenergy", Messages::Number<"battle_id">> {
  using Request::Request;
};

// Sends the requests about tournaments. Without a network client, nothing happens.
class TournamentNetworkModule {
 public:
  void GetTournamentBattles() const;  // updates the calendars
  // Returns false, without calling back, if rolling is not possible.
  bool RollDices(const Logic::BattleActions::Roll& roll, Answered onSuccess, Done onError) const;
  Promise<ServerAnswer> ClaimSkirmishEnergy(std::int64_t battleId) const;
  void ClaimObserverReward(std::int64_t battleId) const;
};

}  // namespace Zemlo
