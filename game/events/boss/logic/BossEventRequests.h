#pragma once

#include "game/net/BattleRequests.h"

namespace Zemlo::Messages {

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

}  // namespace Zemlo::Messages
