#pragma once

#include "game/flow/battle/BattleActions.h"
#include "game/net/BattleRequests.h"

namespace Zemlo {

namespace Messages {

struct BossEventMoveMessage : BattleMoveMessage {
  BossEventMoveMessage(std::int32_t multiplier, std::int32_t line, std::int64_t battleId, RollSlotType forcedMove,
                       bool isAuto)
      : BattleMoveMessage(multiplier, line, battleId, forcedMove, isAuto, "rushevent/move") {}
};

struct BossEventClaimSkirmishEnergyMessage : Request<"rushevent/claimenergy"> {};

// Requests the profiles and the guilds of a boss battle's players.
struct GetBossEventPlayersProfileMessage : Request<"rushevent/getplayers", Number<"rush_event_id">> {
  using Request::Request;
};

}  // namespace Messages

// Sends the requests about boss battles. Without a connection nothing is sent.
class BossEventNetworkModule {
 public:
  // Returns false if no roll was sent. See BattleActions::BattleRollDices.
  bool RollDices(Logic::BattleActions::Roll roll, Answered onSuccess, Done onError) const;
  void ClaimSkirmishEnergy(Answered onFinish) const;
  void GetBossEventPlayersProfile(std::int64_t battleId) const;
};

}  // namespace Zemlo
