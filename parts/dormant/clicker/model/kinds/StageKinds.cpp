/*
 * Implements the rules of the stages as hooks of their base classes: a tap moves the cursor,
 * scores or ends the game, while a tick advances the cursor by the elapsed time and then settles
 * what follows from its new position. Taps work with the position that the last tick or tap has
 * left. The constructors pass the configuration to the base first and move it into the member
 * afterwards, so later members must read the member and not the parameter.
 */
#include "parts/dormant/clicker/model/kinds/StageKinds.h"

namespace Parts::ClickerMiniGames {

// --- One click

StageOneClick::StageOneClick(std::shared_ptr<const IStageOneClickConfig> config)
    : StageGameBase(config), _config(std::move(config)), _bonusListAmountCache(*_config->ListBonusAmount()) {}

void StageOneClick::ClickEndInternal() {
  Publish<StageOnButtonActionEvent>();
  EndGame(StageGameEndResult::Success);
}

void StageOneClick::InternalTick(float time) {
  SetActionCursorPosition(ActionCursorPosition() + _config->MovePerSeconds() * time);
  // The score is replaced here, not summed up: it is the rating of the zone under the cursor at
  // the moment.
  SetScore(static_cast<float>(ProgressBarActionCache().GetScore(ActionCursorPosition())));
  // Without a tap the run ends here as a success too, with the bonus of whatever zone lies under
  // the cursor.
  if (ActionCursorPosition() >= 1) EndGame(StageGameEndResult::Success);
}

float StageOneClick::GetBonus() const {
  const auto element = ProgressBarActionCache().GetBarElement(ActionCursorPosition());
  return element ? _bonusListAmountCache.Get(element->Type()) : 0;
}

// --- One-click zones

StageOneClickZones::StageOneClickZones(std::shared_ptr<const IStageOneClickZonesConfig> config)
    : StageGameWithBonusBase(config),
      _config(std::move(config)),
      _cursor(_config->MovePerSeconds(), _config->CursorBackXTimes()),
      _maxScore(ProgressBarActionCache().GetCount(ProgressBarActionElementType::Awesome)),
      _triesCount(_maxScore) {}

void StageOneClickZones::ClickEndInternal() {
  if (_triesCount < 1) return;
  const auto element = ProgressBarActionCache().GetBarElement(ActionCursorPosition());
  // A gap or a zone that was already hit costs no try. A new zone of whatever type does, so with
  // two awesome zones, hitting an ok one first leaves one try and a score of at most 1.
  if (element && _used.insert(element).second) {
    --_triesCount;
    if (element->Type() == ProgressBarActionElementType::Awesome) SetScore(Score() + 1);
    Publish<DisableProgressElementEvent>(element);
  }
  Publish<StageOnButtonActionEvent>();
}

void StageOneClickZones::InternalTick(float time) {
  SetActionCursorPosition(_cursor.Move(ActionCursorPosition(), time));
  StageGameWithBonusBase::InternalTick(time);
  const bool isFull = BonusCursorPosition() >= 1 && _config->EndGameWhenBonusFull();
  const bool isOver = _config->FinishGameWhenReachMaxProgress() && _cursor.IsAtLastEnd(ActionCursorPosition());
  // The test follows the base tick, so a tap that used the last try still gets one tick with its
  // score before the stage ends. Without awesome zones there are no tries, and the first tick ends
  // the stage.
  if (isFull || isOver || _triesCount < 1) EndGame(StageGameEndResult::Success);
}

// --- Repeating click

void StageRepeatingClick::ClickEndInternal() {
  SetActionCursorPosition(ActionCursorPosition() + _config->TapAddAmount());
  Publish<StageOnButtonActionEvent>();
}

void StageRepeatingClick::InternalTick(float time) {
  // Checked before the fall below, which could otherwise take the cursor under 1 again before a
  // tick has seen it there.
  if (_config->FinishGameWhenReachMaxProgress() && ActionCursorPosition() >= 1) {
    SetScore(GetMaxScore());
    StageGameWithBonusBase::InternalTick(time);
    EndGame(StageGameEndResult::Success);
    return;
  }
  // The rate is added, so the cursor falls only if the rate is negative.
  SetActionCursorPosition(ActionCursorPosition() + _config->SubtractProgressPerSeconds() * time);
  // A zone rated 3 adds 1.5 points in half a second.
  SetScore(Score() + static_cast<float>(ProgressBarActionCache().GetScore(ActionCursorPosition())) * time);
  StageGameWithBonusBase::InternalTick(time);
}

// --- Repeating-click zones

StageRepeatingClickZones::StageRepeatingClickZones(std::shared_ptr<const IStageRepeatingClickZonesConfig> config)
    : StageGameWithBonusBase(config),
      _config(std::move(config)),
      _cursor(_config->MovePerSeconds(), _config->CursorBackXTimes()) {}

void StageRepeatingClickZones::ClickEndInternal() {
  // A tap counts the full rating regardless of time, and the same zone can score again.
  SetScore(Score() + static_cast<float>(ProgressBarActionCache().GetScore(ActionCursorPosition())));
  Publish<StageOnButtonActionEvent>();
}

void StageRepeatingClickZones::InternalTick(float time) {
  SetActionCursorPosition(_cursor.Move(ActionCursorPosition(), time));
  StageGameWithBonusBase::InternalTick(time);
  // If the flag is off, a full bonus does not end the stage here.
  if (BonusCursorPosition() >= 1 && _config->EndGameWhenBonusFull()) EndGame(StageGameEndResult::Success);
}

// --- Tap and hold

StageTapAndHold::StageTapAndHold(std::shared_ptr<const IStageTapAndHoldConfig> config)
    : StageGameWithBonusBase(config), _config(std::move(config)), _changeProgressCache(*_config->ChangeProgress()) {}

void StageTapAndHold::InternalTick(float time) {
  if (_isHoldingButton) {
    SetActionCursorPosition(ActionCursorPosition() + _config->MoveCursorPerSecondWhenTap() * time);
  }
  SetActionCursorPosition(ActionCursorPosition() + _config->GlobalChangeProgressPerSeconds() * time);
  // The pull comes after holding and drift, so its final step overrides both, and the scoring
  // below uses the pulled position.
  SetActionCursorPosition(_changeProgressCache.GetChangeValue(TotalTime(), time, ActionCursorPosition()));
  SetScore(Score() + static_cast<float>(ProgressBarActionCache().GetScore(ActionCursorPosition())) * time);
  StageGameWithBonusBase::InternalTick(time);
  if (_isHoldingButton) Publish<StageOnButtonActionEvent>();
}

}  // namespace Parts::ClickerMiniGames
