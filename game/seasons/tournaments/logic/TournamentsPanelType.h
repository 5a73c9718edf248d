/*
 * Lists the panel kinds of tournaments as an enumeration separate from PanelType, without values
 * set by hand.
 */
#pragma once

#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

// Continues PanelType.
enum class TournamentsPanelType {
  TournamentBattlePreview,
  TournamentBattle,
  OvertimeStarted,
  TournamentPromotion,
  TournamentDefeat,
  TournamentFinishedRewards,
  TournamentBattlesCalendar,
  TournamentRewards,
};

}  // namespace Zemlo
