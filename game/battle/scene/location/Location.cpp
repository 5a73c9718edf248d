/*
 * Fills in the signs of a battle line's surroundings: its points, its Roman number and the
 * switches for the line and the player's side. The battle is needed only for the side; the rest
 * follows from the line index.
 */
#include "game/battle/scene/location/Location.h"

#include "engine/ui/graphic/Label.h"
#include "framework/core/util/RomanNumerals.h"
#include "game/battle/scene/camera/CameraMovementSettings.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

TYPE(Location, Component) {
  Field("_team1", &Location::_team1);
  Field("_team2", &Location::_team2);
  Field("_myHero", &Location::_myHero).Optional();
  Field("_leftGoal", &Location::_leftGoal).Optional();
  Field("_rightGoal", &Location::_rightGoal).Optional();
  Field("_lineNumber", &Location::_lineNumber).Optional();
  Field("_linePoints", &Location::_linePoints).Optional();
  Field("_lineIndexSwitch", &Location::_lineIndexSwitch).Optional();
  Field("_sideSwitch", &Location::_sideSwitch).Optional();
}

void Location::Setup(std::int64_t battleId, std::int32_t lineIndex) {
  if (_linePoints) _linePoints->SetText(std::to_string(PointsForLine(lineIndex)));
  // Line indexes start at 0 and the numerals at I, so index 2 reads III.
  if (_lineNumber) _lineNumber->SetText(RomanNumerals::ToRoman(static_cast<std::uint32_t>(lineIndex + 1)));
  SetStateSafe(_lineIndexSwitch, lineIndex);

  BattleActionsBase* queries = QueriesOf(FindBattle(battleId));
  // Without queries the switch gets 0, the same state as for a player whose team is on the left.
  SetStateSafe(_sideSwitch, queries != nullptr && queries->GetTeam2Id(true) == queries->GetPlayerTeamId());
}

const CameraMovementSettings* Location::CameraSettings() const {
  return Host().GetComponentInChildren<CameraMovementSettings>(true);
}

}  // namespace Zemlo
