/*
 * Compares the line running now with the line the player would play, and turns the outcome into
 * the state of the view. FindRunningLine is the base of both paths: Setup reaches it through
 * FindPausedLine to fill the texts and the timer, and ScheduleMoments asks it directly for the
 * next time at which the state can change.
 */
#include "framework/core/util/RomanNumerals.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/BattleCollectable.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

// Shown while the line on which the player would play takes no rolls: says until when, and offers another line.
class BattleRollPause : public BattleCollectable {
  friend struct BattleRollPauseType;

  void Setup(const BattlePtr& battle, bool) override {
    const std::optional<std::int32_t> line = FindPausedLine(battle);
    SetStateSafe(_isPaused, line.has_value());
    // Without a pause only the switch changes; the texts and the timer keep their earlier values.
    if (!line) return;
    const std::int64_t end = battle->Actions()->GetLineTimestamps(*line).End;
    _line->SetText(RomanNumerals::ToRoman(static_cast<std::uint32_t>(*line + 1)));
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end);

    IBattleLogic& logic = *GameServices::BattleLogic();
    const std::int32_t next = *line + 1;
    // The next index can lie past the last line, so it must be found in the battle's order before
    // CanRoll is asked.
    const bool hasNext = std::ranges::count(logic.GetLinesOrder(battle->Id), next) > 0 && logic.CanRoll(battle, next);
    SetStateSafe(_hasOtherLine, hasNext);
    _otherLine->SetValue(next);
    _otherLineText->SetText(RomanNumerals::ToRoman(static_cast<std::uint32_t>(next + 1)));
  }

  void ScheduleMoments() override {
    BattleCollectable::ScheduleMoments();
    const std::optional<std::int32_t> line = FindRunningLine(CurrentBattle());
    if (!line) return;
    const std::int64_t lastRoll = GameServices::BattleLogic()->GetLastRollTimestamp(CurrentBattle(), *line);
    // Before the last roll that moment is the next change; from then on it is the line's end.
    const bool isOpen = GameServices::GetCurrentTimestamp() < lastRoll;
    Schedule(_change, isOpen ? lastRoll : QueriesOf(CurrentBattle())->GetLineTimestamps(*line).End);
  }
  void OnDisable() override {
    Schedule(_change, 0);
    BattleCollectable::OnDisable();
  }

  static std::optional<std::int32_t> FindRunningLine(const BattlePtr& battle) {
    IBattleLogic& logic = *GameServices::BattleLogic();
    BattleActionsBase* queries = QueriesOf(battle);
    if (queries == nullptr || !logic.TakesPart(battle->Id)) return {};
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    // The first line in the battle's order whose time span holds the present wins.
    for (const std::int32_t line : logic.GetLinesOrder(battle->Id)) {
      if (queries->GetLineTimestamps(line).Contains(now)) return line;
    }
    return {};
  }
  static std::optional<std::int32_t> FindPausedLine(const BattlePtr& battle) {
    const std::optional<std::int32_t> running = FindRunningLine(battle);
    if (!running) return {};
    IBattleLogic& logic = *GameServices::BattleLogic();
    const auto line = logic.GetLineToPlay(battle);
    // Having no line to play counts as a pause as well. The result is the running line, which need
    // not be the one just tested.
    return line && logic.CanRoll(battle, *line) ? std::nullopt : running;
  }

  Ref<MultiSwitch> _isPaused;
  Ref<TextSetter> _line;
  Ref<GenericTimerBehaviour> _timer;  // to the line's end
  Ref<MultiSwitch> _hasOtherLine;
  Ref<BattleLineIndexProperty> _otherLine;
  Ref<TextSetter> _otherLineText;
  Moment _change;
};

TYPE(BattleRollPause, BattleCollectable) {
  Field("_isPaused", &BattleRollPause::_isPaused);
  Field("_line", &BattleRollPause::_line);
  Field("_timer", &BattleRollPause::_timer);
  Field("_hasOtherLine", &BattleRollPause::_hasOtherLine);
  Field("_otherLine", &BattleRollPause::_otherLine);
  Field("_otherLineText", &BattleRollPause::_otherLineText);
}

}  // namespace Zemlo
