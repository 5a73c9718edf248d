/*
 * Runs a stage from start to end and reports its changes. Tick advances the clock, lets the
 * subclass act and then looks for a reason to end. The setters store a value before raising the
 * stage's own event, so handlers that query the stage see the new state; cursor and bonus changes
 * also go to the shared EventsHub.
 */
#include "parts/dormant/clicker/model/stage/StageGameBase.h"

#include "framework/core/ServiceLocator.h"

namespace Parts::ClickerMiniGames {

StageGameBase::StageGameBase(std::shared_ptr<const IStageConfigBase> config)
    : _config(std::move(config)), _progressBarActionCache(_config->ProgressBarActionConfig()) {}

void StageGameBase::Publish(std::shared_ptr<IEventData> event) {
  // Without services or a hub the event is dropped, while the stage's own events still work.
  if (Services::Initialized() && Services::Core()->EventsHub) Services::Core()->EventsHub->Rise(std::move(event));
}

void StageGameBase::SetActionCursorPosition(float value) {
  _actionCursorPosition = std::clamp(value, 0.0f, 1.0f);
  _onActionCursorPositionChange.Raise(float(_actionCursorPosition));
  // Looks up the zone at the stored position, so it has to follow the assignment.
  const ProgressBarActionElementType type = CurrentProgressBarActionElementType();
  _currentProgressBarActionType.Raise(ProgressBarActionElementType(type));
  Publish<CurrentProgressBarTypeEvent>(type);
}

void StageGameBase::SetScore(float value) {
  _score = std::clamp(value, 0.0f, GetMaxScore());
  _scoreChangedEvent.Raise(float(_score));
  // GetBonus may read the score, so the bonus is renewed only after the score is stored.
  SetBonus(GetBonus());
}

void StageGameBase::SetBonus(float value) {
  _bonus = std::clamp(value, 0.0f, 1.0f);
  _bonusChangedEvent.Raise(float(_bonus));
  Publish<ClickerMiniGames::BonusChangedEvent>(_bonus, GetMaxScore());
}

void StageGameBase::SetTotalTime(float value) {
  _totalTime = value;
  _totalTimeChangedEvent.Raise(float(_totalTime));
}

float StageGameBase::GetMaxScore() const {
  const float best = static_cast<float>(_progressBarActionCache.GetMaxScore());
  // With 10 seconds, a best rating of 3 and a modifier of 1 this is 30. The floor of 0 keeps the
  // bounds in SetScore valid, as std::clamp needs an upper bound not below the lower.
  return std::max(0.0f, _config->GameDuration() * best * _config->MaxScoreModifier());
}

void StageGameBase::StartGame() {
  // Cursor and clock are set before the stage counts as started, so their events arrive ahead of
  // the start event.
  SetActionCursorPosition(_progressBarActionCache.Config().CursorStartPositionNormalized01());
  SetTotalTime(0);
  _isStarted = true;
  _onStartedEvent.Raise(*this);
  Publish<StageStartedEvent>();
}

void StageGameBase::ClickStart() {
  if (IsInProgress()) ClickStartInternal();
}

void StageGameBase::ClickEnd() {
  if (IsInProgress()) ClickEndInternal();
}

void StageGameBase::Tick(float time) {
  if (!IsInProgress()) return;
  SetTotalTime(_totalTime + time);
  InternalTick(time);
  CheckGameEndCondition(time);
}

void StageGameBase::CheckGameEndCondition(float time) {
  // The subclass may have ended the stage in InternalTick.
  if (!IsInProgress()) return;
  // Checked first, so running out of time is a Success even if the stay rule would apply on the
  // same tick.
  if (_totalTime >= _config->GameDuration()) {
    EndGame(StageGameEndResult::Success);
    return;
  }
  const auto rule = _config->LostByTooLongStayAtBar();
  if (!rule) return;
  const ProgressBarActionElementType type = CurrentProgressBarActionElementType();
  // Empty before the first check, which therefore takes the other branch. The tick that notices a
  // new type adds no time: with ticks of 1 second and a limit of 3, the fourth tick on the type
  // ends the stage.
  if (_lastTimeProgressBarType == type) {
    _totalTimeAtBar += time;
  } else {
    _lastTimeProgressBarType = type;
    _totalTimeAtBar = 0;
  }
  if (type == rule->BarType() && _totalTimeAtBar >= rule->DurationOnBarType()) {
    EndGame(StageGameEndResult::Interrupted);
  }
}

void StageGameBase::EndGame(StageGameEndResult result) {
  if (!IsInProgress()) return;
  // Result and flags are set before the events, so handlers see a finished stage and a nested
  // EndGame does nothing.
  _endGameResult = result;
  _isStarted = false;
  _isEnded = true;
  _onEndedEvent.Raise(*this);
  Publish<StageEndedEvent>();
}

void StageGameWithBonusBase::SetBonusCursorPosition(float value) {
  _bonusCursorPosition = std::clamp(value, 0.0f, 1.0f);
  _onBonusCursorPositionChange.Raise(float(_bonusCursorPosition));
}

void StageGameWithBonusBase::StartGame() {
  // Placed first, so that it is in position when the start event is raised.
  SetBonusCursorPosition(_config->BonusCursorStartPositionNormalized01());
  StageGameBase::StartGame();
}

void StageGameWithBonusBase::InternalTick(float /*time*/) {
  SetBonusCursorPosition(GetBonus());
}

}  // namespace Parts::ClickerMiniGames
