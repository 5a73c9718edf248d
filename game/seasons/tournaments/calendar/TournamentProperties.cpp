/*
 * Registers the calendar's properties as types and exposes by name the switches that follow the
 * stage and the round.
 */
#include "game/seasons/tournaments/calendar/TournamentProperties.h"

namespace Zemlo {

TYPE(TournamentIdProperty, PropertyBase) {}
TYPE(TournamentGroupProperty, PropertyBase) {}
TYPE(TournamentStageProperty, PropertyBase) {
  Field("_currentStage", &TournamentStageProperty::_currentStage);
}
TYPE(TournamentStageRoundProperty, PropertyBase) {
  Field("_currentStageRound", &TournamentStageRoundProperty::_currentStageRound);
}

}  // namespace Zemlo
