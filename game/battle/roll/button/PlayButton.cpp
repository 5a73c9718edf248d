/*
 * Runs one roll at a time, from the tap or the timer that sends it until its result and popup have
 * been shown. StartRoll creates the DiceRoll in _roll, the server's answer fills its Move, and the
 * dice report back with a result event and then a finished event, which either ends the roll or
 * makes it wait for a popup. _roll and _resultsToDeliver together mean that a roll is under way,
 * and _counters hold the player's numbers back until both are clear. Holding, the next automatic
 * run and the popup watch are sequences kept in handles, so that a change of mode can stop them.
 */
#include "game/battle/roll/button/PlayButton.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/controls/Button.h"
#include "engine/controls/Pointer.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/PlayClock.h"
#include "game/battle/roll/RaiseEvent.h"
#include "game/battle/roll/button/RollMultiplier.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/shell/contracts/services/ILevelUps.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(PlayButton, Component) {
  Event("_rollResultEvent", &PlayButton::_rollResultEvent);
  Event("_rollResultInstantEvent", &PlayButton::_rollResultInstantEvent);
  Field("_multiplier", &PlayButton::_multiplier).Optional();
  Field("_holdDelaySec", &PlayButton::_holdDelaySec);
  Field("_autoModeSwitch", &PlayButton::_autoModeSwitch);
  Field("_autoRunDelaySec", &PlayButton::_autoRunDelaySec);
  Field("_button", &PlayButton::_button);
  Field("_rollButtonAnimator", &PlayButton::_rollButtonAnimator).Optional();
  Field("_alwaysResetDicesOnAppPause", &PlayButton::_alwaysResetDicesOnAppPause);
  Field("_readySwitch", &PlayButton::_readySwitch).Optional();
}
TYPE(ZemloRollButtonAnimator, Component) {
  Field("_buttonAnimator", &ZemloRollButtonAnimator::_buttonAnimator);
}

namespace {

constexpr double ResultDelay = 0.2;  // seconds between the dice and the result
// A popup opens shortly after its result. If none has been seen for this time, none will come.
constexpr float PopupPatience = 1;

}  // namespace

void PlayButton::Setup(std::optional<std::int64_t> battleId, std::optional<std::int32_t> lineIndex) {
  BattleId = battleId;
  LineIndex = lineIndex;
}

std::int32_t PlayButton::Multiplier() const {
  return _multiplier ? std::max(_multiplier->GetMultiplier(), 1) : 1;
}

Halvik::PanelType PlayButton::CritPanelType() const {
  return PanelType::CritAttack;
}

void PlayButton::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  if (PanelsManager* panels = PanelsManager::Instance()) {
    panels->PanelClosedEvent().Subscribe(this, &PlayButton::OnPanelClosed);
  }
  SetAutoMode(false);
  _autoModeSwitch->SetState(_isAutoMode);  // a change while the button was hidden has not been shown
}

void PlayButton::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  if (PanelsManager* panels = PanelsManager::Instance()) {
    panels->PanelClosedEvent().Unsubscribe(this, &PlayButton::OnPanelClosed);
  }
  SetAutoMode(false);
  _isHolding = _wasAutoModeActive = false;
  _resultsToDeliver = 0;
  // An answer that is still to come changes the counters and the score at once.
  const auto roll = std::exchange(_roll, nullptr);
  if (auto* game = FindService<Gameplay>()) {
    // IsResultSeen is set in DeliverResult, so a roll that is left during ResultDelay still counts
    // as unseen.
    if (roll && !roll->IsResultSeen) game->BattleActions->LeaveRoll(roll);
    game->BattleActions->ClearPreviousMoveRequestId();
  }
  _counters.Release();
}

void PlayButton::Update() {
  SetStateSafe(_readySwitch, IsReady());
}

// --- The finger

void PlayButton::OnPointerDown(Pointer& pointer) {
  if (pointer.Button != 0 || !_button->IsInteractable()) return;
  // A tap in the auto mode only stops it and sends no roll. SetAutoMode has already moved the
  // button up, so the later MoveUp does nothing.
  if (_isAutoMode) {
    SetAutoMode(false);
    return;
  }
  if (_rollButtonAnimator) _rollButtonAnimator->MoveDown();
  // Set before Run, because a roll that fails while it is being sent clears it again through
  // OnRollError and EndAutoMode. Then no watch is started.
  _isHolding = IsAutoModeEnabled() && _holdDelaySec > 0;
  Run();
  StopSequence(_holding);
  if (_isHolding) _holding = StartSequence(WatchHolding());
}

void PlayButton::OnPointerUp(Pointer& pointer) {
  if (pointer.Button != 0) return;
  if (_rollButtonAnimator) _rollButtonAnimator->MoveUp();
  _isHolding = false;
  StopSequence(_holding);
}

Sequence PlayButton::WatchHolding() {
  for (;;) {
    co_await PlayClock::Wait(this, _holdDelaySec);
    // The exchange uses up the press, so one hold starts the auto mode at most once. While the
    // auto mode is not enabled, _isHolding stays set and the loop tries again after another
    // _holdDelaySec.
    if (!IsAutoModeEnabled() || !std::exchange(_isHolding, false)) continue;
    SetAutoMode(true);
    Run();
  }
}

// --- The auto mode

void PlayButton::SetAutoMode(bool isAuto) {
  if (isAuto == _isAutoMode) return;
  if (_rollButtonAnimator) {
    _rollButtonAnimator->SetAutoMode(isAuto);
    isAuto ? _rollButtonAnimator->MoveDown() : _rollButtonAnimator->MoveUp();
  }
  if (Services::Initialized()) Services::Log()->Info(Format("setting auto mode: {0}", isAuto ? "True" : "False"));
  _isAutoMode = isAuto;
  if (!isAuto) WaitingForCooldown.Cancel();
  // Drops a waiting run whichever way the mode changes. A caller that wants one must call RunLater
  // after SetAutoMode, as Resume does.
  StopSequence(_nextRun);
  StartSequence(ShowAutoMode());
  StopSequence(_holding);
}

void PlayButton::EndAutoMode() {
  _isHolding = false;
  SetAutoMode(false);
}

Sequence PlayButton::ShowAutoMode() {
  co_await NextFrame();
  // Reads the mode after the frame has passed, so two changes in one frame both end up showing the
  // last one.
  _autoModeSwitch->SetState(_isAutoMode);
}

void PlayButton::RunLater(float seconds) {
  // Replaces a run that is still waiting, so at most one is pending.
  StopSequence(_nextRun);
  _nextRun = StartSequence(RunAfter(seconds));
}

Sequence PlayButton::RunAfter(float seconds) {
  co_await PlayClock::Wait(this, seconds);
  Run();
}

// --- A roll

bool PlayButton::StartRoll(const std::function<bool(Answered onAnswered, Done onError)>& send) {
  const auto roll = std::make_shared<DiceRoll>(DiceRoll{.BattleId = BattleId, .LineIndex = LineIndex});
  // Set before sending, because both callbacks compare against it and a request may fail before
  // `send` returns.
  _roll = roll;
  const auto onAnswered = [this, roll, life = Life(this)](ServerAnswer answer) {
    // Filled in even if the button is gone, for others that share this DiceRoll. `this` must not
    // be touched until `life` has been checked.
    roll->Move = Live().BattleMove;
    if (life.IsOver()) return;
    // A roll given up by OnDisable or OnRollError no longer equals _roll, so its changes are not
    // held back. OnRollAnswered runs for it all the same.
    if (roll == _roll) _counters.Hold(answer);
    OnRollAnswered();
  };
  const auto onError = WhileAlive(this, [this, roll] {
    if (roll == _roll) OnRollError();
  });
  if (!send(onAnswered, onError)) _roll = nullptr;
  if (!_roll) return false;  // the request may have failed already
  RiseRollResultEvent(nullptr);
  _counters.ShowPrice(Multiplier());
  RaiseEvent<DiceRollEventData>(DiceRollEventData::ActionType::Start, BattleId, LineIndex, roll);
  return true;
}

// Also called without a roll, when the app is paused. Releasing the counters takes back a price
// still shown, and the Error event makes the dice reset.
void PlayButton::OnRollError() {
  EndAutoMode();
  _roll = nullptr;
  _counters.Release();
  RaiseEvent<DiceRollEventData>(DiceRollEventData::ActionType::Error, BattleId, LineIndex);
}

void PlayButton::OnApplicationPause(bool isPaused) {
  if (!isPaused && !_alwaysResetDicesOnAppPause) return;
  EndAutoMode();
  // ReceivedBattleMove is also true without a roll, so a plain pause cancels only a roll that
  // still waits for its answer. An answered one may finish.
  if (!ReceivedBattleMove() || _alwaysResetDicesOnAppPause) OnRollError();
}

// --- The result

void PlayButton::OnEvent(ShowRollResultEventData& result) {
  if (!result.Move) return;
  const BattleMove& move = *result.Move;
  const auto data = std::make_shared<RollResultEventData>();
  if (move.Slots) data->Slots = move.Slots->Value();
  data->RewardType = move.Type.Value();
  data->Value = move.Amount.Value();
  if (data->RewardType == RollSlotType::Crit) data->CritResult = move.CritResult;
  data->UpdateNumber = move.UpdateNumber();
  data->WasLevelUp = IsLevelUp(move);
  data->BattleId = BattleId;
  data->LineIndex = LineIndex;
  if (move.UncappedAmount.IsSent()) data->SetUncappedValue(move.UncappedAmount.Value());
  data->IsInstantCall = result.IsInstantCall;
  _rollResultInstantEvent.Invoke(data);
  // Counted before the delay starts, so IsRolling stays true even if the dice finish first. It is
  // a number because one move can send more than one result.
  ++_resultsToDeliver;
  StartSequence(DeliverResult(data));
}

Sequence PlayButton::DeliverResult(std::shared_ptr<RollResultEventData> data) {
  // Kept from before the wait, because _roll may be cleared while it lasts.
  const auto roll = _roll;
  co_await Seconds(ResultDelay);
  if (roll) roll->IsResultSeen = true;
  RiseRollResultEvent(data);
  // Must come before ReleaseCounters, which does nothing while a result is outstanding.
  --_resultsToDeliver;
  ReleaseCounters();
}

void PlayButton::RiseRollResultEvent(const std::shared_ptr<RollResultEventData>& data) {
  _rollResultEvent.Invoke(data);
  if (data && Services::Initialized()) Services::Core()->EventsHub->Rise(data);
}

// Releases what no view has released, such as the gems of a roll without a level-up.
void PlayButton::ReleaseCounters() {
  if (!IsRolling()) _counters.Release();
}

void PlayButton::EndRoll() {
  _roll = nullptr;
  // Does nothing if a result is still to be delivered. DeliverResult then releases the counters.
  ReleaseCounters();
}

void PlayButton::OnEvent(DiceAnimationFinishedEventData& finished) {
  if (!_roll) return;
  if (!finished.Move) {
    EndRoll();
    return;
  }
  const BattleMove& move = *finished.Move;
  const RollSlotType type = move.Type.Value();
  // _roll stays set for these, so CanRun remains false until Resume.
  if (type == RollSlotType::Crit || type == RollSlotType::Gift || move.WasLevelUp) {
    PauseForPopup();
    return;
  }
  EndRoll();
  if (!_isAutoMode) return;
  const std::vector<RollSlotType> slots = move.Slots ? move.Slots->Value() : std::vector<RollSlotType>();
  // Looks for two neighbours that differ. Xp, Xp, Xp has none, so the next roll follows at once,
  // while Xp, Xp, Energy has one and waits _autoRunDelaySec. An empty list counts as equal.
  const bool areEqual = std::ranges::adjacent_find(slots, std::ranges::not_equal_to()) == slots.end();
  RunLater(areEqual ? 0 : _autoRunDelaySec);
}

// --- Popups

void PlayButton::PauseForPopup() {
  // Saved before SetAutoMode(false) clears it, so that Resume can restore it.
  _wasAutoModeActive = _isAutoMode;
  _roll->AwaitsPopup = true;
  SetAutoMode(false);
  StopSequence(_watchingForPopup);
  _watchingForPopup = StartSequence(WatchForPopup());
}

// Frees the button if a popup does not open, or has closed before the dice came to rest.
Sequence PlayButton::WatchForPopup() {
  for (float uncovered = 0; uncovered < PopupPatience;) {
    co_await NextFrame();
    // Counts only unbroken time without a cover or an outstanding result. A popup that opens after
    // 0.4 seconds sets the count back to 0, so a full PopupPatience must pass once it is gone.
    uncovered = PlayClock::IsCovered(*this) || _resultsToDeliver > 0 ? 0 : uncovered + PlayClock::DeltaTime(*this);
  }
  Resume();
}

// Popups can follow each other, and only the last one resumes. After a gift with a new level,
// closing GiftSend just releases the counters, and closing LevelUp resumes unless the ranking
// panel is due. WatchForPopup keeps running meanwhile, so a follower that does not open cannot
// block the button.
void PlayButton::OnPanelClosed(GamePanelBase& panel) {
  if (!_roll || !_roll->AwaitsPopup) return;
  const auto move = _roll->Move;
  const Halvik::PanelType type = panel.Type();
  if (type == PanelType::LevelUp && move->ChangedGuildRankingPosition) return;  // the ranking follows
  const auto* levelUps = FindService<ILevelUps>();
  const bool isLevelUpNext = move->WasLevelUp || (levelUps && levelUps->LevelUpFinished().IsPending());
  if (type == CritPanelType() && isLevelUpNext) return;
  if (type == PanelType::GiftSend && isLevelUpNext) {
    _counters.Release();  // the level-up opens when its experience is counted
    return;
  }
  if (type == PanelType::LevelUp || type == PanelType::GiftSend ||
      type == PanelType::GuildRankingPositionChangedPanel || type == CritPanelType()) {
    Resume();
  }
}

void PlayButton::Resume() {
  StopSequence(_watchingForPopup);
  // Comes before the next run is planned, since CanRun is false while _roll is set.
  EndRoll();
  // The player may have started the auto mode just before the popup opened.
  if (!std::exchange(_wasAutoModeActive, false) && !_isAutoMode) return;
  SetAutoMode(true);
  RunLater();
}

// --- The animator

void ZemloRollButtonAnimator::SetAutoMode(bool isAuto) {
  _buttonAnimator->SetBool("auto", isAuto);
}

void ZemloRollButtonAnimator::MoveDown() {
  // Acts only on a change, so turning on the auto mode while the button is pressed does not play
  // the press twice.
  if (!std::exchange(_isButtonUp, false)) return;
  // Takes back an "up" that the animator may not have used yet, so that it cannot follow this
  // press.
  _buttonAnimator->ResetTrigger("up");
  _buttonAnimator->SetTrigger("down");
}

void ZemloRollButtonAnimator::MoveUp() {
  if (std::exchange(_isButtonUp, true)) return;
  _buttonAnimator->ResetTrigger("down");
  _buttonAnimator->SetTrigger("up");
}

}  // namespace Zemlo
