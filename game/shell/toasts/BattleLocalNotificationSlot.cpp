/*
 * Fills the toast for a won line from its config and the live model. OnSetup picks the winning
 * team out of the battle's entry in the log, writes its name, flag and colour beside the line
 * number and the score, and then asks the setup for the line's points to decide whether to show
 * them. The widgets for the points are optional, so they are set through SetStateSafe and
 * SafeSetText, unlike the others, which are used directly.
 */
#include "framework/core/util/RomanNumerals.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/session/Setup.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/toasts/LocalNotificationSlot.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

// A team has won a line: its name and flag, the new score and what the line is worth.
class BattleLocalNotificationSlot : public LocalNotificationSlot<NotificationSlotBattleConfig> {
 protected:
  void OnSetup(const NotificationSlotBattleConfig* config) override;

 private:
  friend struct BattleLocalNotificationSlotType;

  Ref<TextSetter> _label;  // {0}: the line
  Ref<TextSetter> _guildName;
  Ref<GuildCountryFlag> _flag;
  Ref<MultiSwitch> _color;  // takes a TeamColor
  Ref<TextSetter> _score1;
  Ref<TextSetter> _score2;
  Ref<MultiSwitch> _wonSwitch;  // 1: team 1 scored
  Ref<MultiSwitch> _lineTierSwitch;
  Ref<MultiSwitch> _showLinePointsSwitch;
  Ref<TextSetter> _linePointsText;
  std::int32_t _showLinePointsThreshold = 1;  // lines that are worth more show their points
};

TYPE(BattleLocalNotificationSlot, LocalNotificationSlotBase) {
  Field("_label", &BattleLocalNotificationSlot::_label);
  Field("_guildName", &BattleLocalNotificationSlot::_guildName);
  Field("_flag", &BattleLocalNotificationSlot::_flag);
  Field("_color", &BattleLocalNotificationSlot::_color);
  Field("_score1", &BattleLocalNotificationSlot::_score1);
  Field("_score2", &BattleLocalNotificationSlot::_score2);
  Field("_wonSwitch", &BattleLocalNotificationSlot::_wonSwitch);
  Field("_lineTierSwitch", &BattleLocalNotificationSlot::_lineTierSwitch).Optional();
  Field("_showLinePointsSwitch", &BattleLocalNotificationSlot::_showLinePointsSwitch).Optional();
  Field("_linePointsText", &BattleLocalNotificationSlot::_linePointsText).Optional();
  Field("_showLinePointsThreshold", &BattleLocalNotificationSlot::_showLinePointsThreshold);
}

void BattleLocalNotificationSlot::OnSetup(const NotificationSlotBattleConfig* config) {
  if (config == nullptr) return;
  const Root& root = Live();
  const BattleTeams teams = TeamsOf(GetOrDefault(root.BattleLog, config->BattleId));
  // Won is told from the left team's side: true makes Left the winner, false makes it Right.
  const Team& winner = config->Won ? teams.Left : teams.Right;
  _label->SetText(RomanNumerals::ToRoman(static_cast<std::uint32_t>(config->LineNo)));
  _guildName->SetText(PlayerText(winner.Name));
  _flag->SetupCountry(winner.CountryCode);
  _color->SetState(winner.Color);
  _score1->SetText(config->Score1);
  _score2->SetText(config->Score2);
  // The bool serves as the state, so true selects 1 and false selects 0.
  _wonSwitch->SetState(config->Won);

  // The line that was just won is the last of the finished ones.
  const std::int32_t points = root.Setup ? root.Setup->GetLinePoints(config->LineNo - 1) : 0;
  // The comparison is strict: with a threshold of 1, a line worth 1 point hides its points and a
  // line worth 2 shows them. Without a setup the points are 0.
  const bool showsPoints = points > _showLinePointsThreshold;
  SetStateSafe(_showLinePointsSwitch, showsPoints);
  // The number of points is itself the state, so the switch has to have one for each worth a line
  // can have.
  SetStateSafe(_lineTierSwitch, points);
  // The text keeps its old content while the points are hidden.
  if (showsPoints) SafeSetText(_linePointsText, points);
}

}  // namespace Zemlo
