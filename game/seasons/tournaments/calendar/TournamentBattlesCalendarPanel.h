#pragma once

#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

struct TournamentBattlesCalendarPanelConfig : PanelConfig {
  explicit TournamentBattlesCalendarPanelConfig(std::int64_t tournamentId) : TournamentId(tournamentId) {}

  std::int64_t TournamentId;  // static
};

// Opens the calendar of a tournament. Returns false if the server has not sent it.
bool ShowTournamentCalendar(std::int64_t tournamentId);

}  // namespace Zemlo
