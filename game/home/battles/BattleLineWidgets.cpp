/*
 * Turns a line's index, score and times into the states of buttons, switches and labels.
 * BattleLineCollectable calls SetupLine, and the views read the rest from the battle's queries and
 * the server clock. The two-state button works across lines: a press can raise an event through
 * the hub, and the buttons that receive it compare its index with their own. The result switch
 * also refreshes when the delayed score changes.
 */
#include "framework/core/util/RomanNumerals.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/BattleLineEnterButton.h"
#include "game/home/battles/BattleLineResultSwitch.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "game/shell/panels/BattlePanels.h"

// Views that each show one fact about a line of a battle. Team 1 is on the left.

namespace Zemlo {

TYPE(BattleLineEnterButton, BattleLineCollectable) {
  Handler("EnterBattle", &BattleLineEnterButton::EnterBattle);
}

void BattleLineEnterButton::EnterBattle() {
  // The battle id and the line index come from properties and may not have arrived yet; a press
  // before that does nothing.
  if (!BattleId() || !LineIndex()) return;
  PanelsManager::Show(PanelType::Battle, std::make_shared<BattlePanelConfig>(*BattleId(), *LineIndex()));
}

TYPE(BattleLineTwoStatesEnterButton, BattleLineEnterButton) {
  Field("_enterButtonSwitch", &BattleLineTwoStatesEnterButton::_enterButtonSwitch).Optional();
  Handler("ShowEnterButton", &BattleLineTwoStatesEnterButton::ShowEnterButton);
}

void BattleLineTwoStatesEnterButton::OnEvent(BattleLineShowEnterButtonEventData& event) {
  // Stored even if it is another line's index, which takes the selection away from this button.
  _activeButtonIndex = event.LineIndex;
  Refresh();
}

void BattleLineTwoStatesEnterButton::OnDisable() {
  _activeButtonIndex.reset();
  Schedule(_change, 0);
  ListeningWhileEnabled::OnDisable();
}

void BattleLineTwoStatesEnterButton::ScheduleMoments() {
  BattleLineEnterButton::ScheduleMoments();
  BattleActionsBase* queries = QueriesOf(CurrentBattle());
  if (queries == nullptr || !LineIndex()) return;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  const std::int64_t lastRoll = GameServices::BattleLogic()->GetLastRollTimestamp(CurrentBattle(), *LineIndex());
  // The first future moment is taken, so the list has to be in ascending order. With 100, 160 and
  // 400 at time 120, the call waits for 160; when it fires, the base class refreshes the button
  // and comes back here, which then picks 400.
  for (const std::int64_t moment : {queries->GetStartTimestamp(), LineTimestamps().Start, lastRoll}) {
    if (moment <= now) continue;
    Schedule(_change, moment);
    return;
  }
}

void BattleLineTwoStatesEnterButton::Refresh() {
  SetStateSafe(_enterButtonSwitch, IsActive());
}

bool BattleLineTwoStatesEnterButton::IsActive() {
  BattleActionsBase* queries = QueriesOf(CurrentBattle());
  // Checked before the selection, so that a line selected early stays hidden until the battle
  // starts.
  if (queries != nullptr && GameServices::GetCurrentTimestamp() < queries->GetStartTimestamp()) return false;
  // Two empty optionals compare as equal, so an unset selection has to be ruled out first.
  if (_activeButtonIndex && _activeButtonIndex == LineIndex()) return true;
  return IsLineToPlay();
}

bool BattleLineTwoStatesEnterButton::IsLineToPlay() {
  return LineIndex() && GameServices::BattleLogic()->GetLineToPlay(CurrentBattle()) == LineIndex();
}

bool BattleLineTwoStatesEnterButton::IsLineFinished() {
  // Unknown times are zeros and count as finished, so ShowEnterButton then enters directly.
  return !LineIndex() || GameServices::GetCurrentTimestamp() >= LineTimestamps().End;
}

void BattleLineTwoStatesEnterButton::ShowEnterButton() {
  if (!BattleId() || !LineIndex()) return;
  // Selecting is for a player who takes part while the line is still running. Others go straight
  // to the battle screen.
  if (!BattlePanels::TakesPart(*BattleId()) || IsLineFinished()) {
    EnterBattle();
    return;
  }
  Services::Core()->EventsHub->Rise(std::make_shared<BattleLineShowEnterButtonEventData>(*LineIndex()));
}

TYPE(BattleLineResultSwitch, BattleLineCollectable) {
  Field("_result", &BattleLineResultSwitch::_result);
  Field("_advantageSwitch", &BattleLineResultSwitch::_advantageSwitch).Optional();
}

// Virtual, so that a subclass can let the result appear at another time than the line's end.
std::int64_t BattleLineResultSwitch::GetEndTimestamp(const BattlePtr& battle, std::int32_t lineIndex) {
  BattleActionsBase* queries = QueriesOf(battle);
  return queries == nullptr ? 0 : queries->GetLineTimestamps(lineIndex).End;
}

void BattleLineResultSwitch::Refresh() {
  const BattlePtr& battle = CurrentBattle();
  const std::int32_t line = LineIndex().value_or(0);
  BattleActionsBase* queries = QueriesOf(battle);
  BattleActionsBase::Score score = queries == nullptr ? BattleActionsBase::Score() : queries->GetLineScore(line);
  // The delayed score is taken off the player's own team, so that the switches do not give away
  // what the battle screen has yet to show. With 5 to 4, the player on the left and 2 delayed, the
  // score becomes 3 to 4 and the advantage 3.
  const bool isMyTeamLeft = queries == nullptr || queries->IsMyTeamLeft();
  (isMyTeamLeft ? score.Team1 : score.Team2) -= DelayedScore();

  const int advantage = score.Team1 > score.Team2 ? 1 : score.Team1 == score.Team2 ? 2 : 3;
  const bool hasEnded = GameServices::GetCurrentTimestamp() >= GetEndTimestamp(battle, line);
  SetStateSafe(_result, hasEnded ? advantage : 0);
  SetStateSafe(_advantageSwitch, advantage);
}

// The line's number in Roman numerals.
class BattleLineNumber : public BattleLineCollectable {
  friend struct BattleLineNumberType;

  void SetupLine(const BattlePtr&, std::int32_t lineIndex, bool) override {
    // Indices start at 0, and Roman numerals have no zero: index 3 gives IV.
    _label->SetText(RomanNumerals::ToRoman(static_cast<std::uint32_t>(lineIndex + 1)));
  }

  Ref<TextSetter> _label;
};

TYPE(BattleLineNumber, BattleLineCollectable) {
  Field("_label", &BattleLineNumber::_label);
}

class BattleLineScore : public BattleLineCollectable {
  friend struct BattleLineScoreType;

  void SetupLine(const BattlePtr& battle, std::int32_t lineIndex, bool) override {
    BattleActionsBase* queries = QueriesOf(battle);
    const auto score = queries == nullptr ? BattleActionsBase::Score() : queries->GetLineScore(lineIndex);
    _scoreTeam1->SetText(score.Team1);
    _scoreTeam2->SetText(score.Team2);
  }

  Ref<TextSetter> _scoreTeam1;
  Ref<TextSetter> _scoreTeam2;
};

TYPE(BattleLineScore, BattleLineCollectable) {
  Field("_scoreTeam1", &BattleLineScore::_scoreTeam1);
  Field("_scoreTeam2", &BattleLineScore::_scoreTeam2);
}

// Alternates between the lines: 0 for the first, 1 for the second and so on.
class BattleLineSlotSide : public BattleLineCollectable {
  friend struct BattleLineSlotSideType;

  void SetupLine(const BattlePtr&, std::int32_t lineIndex, bool) override { SetStateSafe(_switch, lineIndex % 2 != 0); }

  Ref<MultiSwitch> _switch;
};

TYPE(BattleLineSlotSide, BattleLineCollectable) {
  Field("_switch", &BattleLineSlotSide::_switch);
}

}  // namespace Zemlo
