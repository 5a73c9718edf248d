#pragma once

#include "game/flow/GameServices.h"
#include "game/seasons/tournaments/logic/TournamentsBattleLogicModule.h"

namespace Zemlo {

// Returns null if the game has no tournaments.
inline TournamentsBattleLogicModule* FindTournaments() {
  return FindService<TournamentsBattleLogicModule>();
}

}  // namespace Zemlo
