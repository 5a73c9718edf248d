/*
 * Turns presses into rolls and decides when the next one may start. Run() asks CanPlay(), lowers
 * two flags and calls the controller. The reward event and the dice event raise one flag each, in
 * either order, and the second to arrive schedules the check for an automatic roll. A null result
 * goes through OnRollError(), which raises both flags itself. Waiting sequences are kept in
 * handles, so that a change of mode or OnDisable() can stop them before they start a roll that is
 * no longer wanted.
 */
#include "parts/dormant/homeroll/button/HomeRollButton.h"

#include "engine/app/Application.h"
#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "engine/controls/Button.h"
#include "engine/controls/Dropdown.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/IDevTools.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/PlayClock.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/homeroll/HomeRollController.h"
#include "parts/dormant/homeroll/RaiseEvent.h"
#include "parts/dormant/homeroll/button/RollButtonAnimator.h"

namespace Parts {

TYPE(HomeRollButton, Component) {
  Field("_holdDelaySec", &HomeRollButton::_holdDelaySec);
  Field("_autoModeSwitch", &HomeRollButton::_autoModeSwitch);
  Field("_autoRunDelaySec", &HomeRollButton::_autoRunDelaySec);
  Field("_button", &HomeRollButton::_button);
  Field("_forcedMove", &HomeRollButton::_forcedMove).Optional();
  Field("_readySwitch", &HomeRollButton::_readySwitch).Optional();
  Field("_rollButtonAnimator", &HomeRollButton::_rollButtonAnimator);
}

namespace {

bool HasDevTools() {
  return Services::Initialized() && Services::Core()->DevTools && Services::Core()->DevTools->Enabled();
}

void LogInfo(std::string_view text) {
  if (Services::Initialized()) Services::Log()->Info(text);
}

}  // namespace

void HomeRollButton::Awake() {
  if (_forcedMove) _forcedMove->Host().SetActive(HasDevTools());
}

void HomeRollButton::Start() {
  if (!_forcedMove) return;
  std::vector<std::string> names;
  for (const auto& [name, value] : EnumTable::Of<HomeRollResult>().Names()) {
    // The entry with value 0 gets a blank caption instead of its name, so the list also offers a
    // choice that forces nothing.
    names.emplace_back(value == 0 ? std::string_view() : name);
  }
  _forcedMove->AddOptions(names);
}

void HomeRollButton::OnEnable() {
  if (Services::Initialized()) {
    Services::Core()->EventsHub->Subscribe<HomeRollRewardPresented>(this);
    Services::Core()->EventsHub->Subscribe<DicesRollAnimationFinishedEvent>(this);
  }
  StartSequence(ShowMode());  // the last showing may have ended in auto mode
  // Presents a result that the pots could not show, because another screen was opened.
  RaiseEvent<HomeRollEventData>(HomeRollEventData::ActionType::Error);
}

void HomeRollButton::OnDisable() {
  StopSequence(_delayRunRoutine);
  StopSequence(_autoModeRoutine);
  StopSequence(_rollCooldownRoutine);
  if (Services::Initialized()) {
    Services::Core()->EventsHub->Unsubscribe<HomeRollRewardPresented>(this);
    Services::Core()->EventsHub->Unsubscribe<DicesRollAnimationFinishedEvent>(this);
  }
  _isHolding = false;
  // After unsubscribing, the events of an unfinished roll no longer arrive here, so the flags are
  // raised by hand. Otherwise CanPlay() would refuse to roll at the next showing.
  _rewardPresented = _animationFinished = true;
  SetAutoMode(false);
}

void HomeRollButton::OnApplicationPause(bool) {
  // The argument is ignored, so a pause and a return are handled alike.
  if (IsRunning()) OnRollError();
}

// --- The finger

void HomeRollButton::OnPointerDown(Pointer&) {
  if (!_button->IsInteractable()) return;
  if (_isAutoMode) {
    SetAutoMode(false);
    return;
  }
  _rollButtonAnimator->MoveDown();
  Run();
  const auto* controller = PartsContainer::Get<HomeRollController>();
  if (controller == nullptr || !controller->IsAutoModeEnabled()) return;
  _isHolding = true;
  StopSequence(_autoModeRoutine);
  if (_holdDelaySec > 0) _autoModeRoutine = StartSequence(WatchHolding());
}

void HomeRollButton::OnPointerUp(Pointer&) {
  _rollButtonAnimator->MoveUp();
  _isHolding = false;
  // A press shorter than `_holdDelaySec` therefore gives one roll at most.
  StopSequence(_autoModeRoutine);
}

Sequence HomeRollButton::WatchHolding() {
  co_await PlayClock::Wait(this, _holdDelaySec);
  if (!std::exchange(_isHolding, false)) co_return;
  SetAutoMode(true);
  // The roll of the press may have finished during the hold, and SetAutoMode() has just dropped
  // its follow-up, so the chain is started here. If that roll is still going, CanPlay() refuses
  // and its events carry the chain on.
  Run();
}

// --- The auto mode

void HomeRollButton::SetAutoMode(bool isAuto) {
  if (isAuto == _isAutoMode) return;
  _rollButtonAnimator->SetAutoMode(isAuto);
  isAuto ? _rollButtonAnimator->MoveDown() : _rollButtonAnimator->MoveUp();
  LogInfo(isAuto ? "setting auto mode: True" : "setting auto mode: False");
  _isAutoMode = isAuto;
  StopSequence(_autoModeRoutine);
  if (!isAuto) StopSequence(_rollCooldownRoutine);
  StopSequence(_delayRunRoutine);
  StartSequence(ShowMode());
}

Sequence HomeRollButton::ShowMode() {
  // The mode is read after the wait, so several changes within one frame all end up showing the
  // last one.
  co_await NextFrame();
  _autoModeSwitch->SetState(_isAutoMode);
  ShowReady();
}

void HomeRollButton::ShowReady() {
  if (_readySwitch) _readySwitch->SetState(_rewardPresented && _animationFinished);
}

void HomeRollButton::OnEvent(HomeRollRewardPresented&) {
  _rewardPresented = true;
  ScheduleAutoModeCheck();
}

void HomeRollButton::OnEvent(DicesRollAnimationFinishedEvent&) {
  _animationFinished = true;
  ScheduleAutoModeCheck();
}

void HomeRollButton::ScheduleAutoModeCheck() {
  ShowReady();
  if (_rewardPresented && _animationFinished) RunNextAutoRoll(_autoRunDelaySec);
}

void HomeRollButton::RunNextAutoRoll(float delay) {
  StopSequence(_delayRunRoutine);
  _delayRunRoutine = StartSequence(RunAutoRollAfter(delay));
}

Sequence HomeRollButton::RunAutoRollAfter(float seconds) {
  co_await PlayClock::Wait(this, seconds);
  // Checked after the wait, because rolls made outside the auto mode come through here too.
  if (_isAutoMode) Run();
}

// --- A roll

bool HomeRollButton::CanPlay(HomeRollController& controller) {
  const auto refuse = [](std::string_view reason) {
    LogInfo(reason);
    return false;
  };
  if (!_rewardPresented) return refuse("_rewardPresented == false");
  if (!_animationFinished) return refuse("_animationFinished == false");
  if (!controller.CanRoll()) return refuse("controller.CanRoll() == false");
  // The comparison is strict: with a next roll at 1000, a try at 1000 is refused and one at 1001
  // goes on to the energy check. That is why the retry below is set for `_nextRollTimestamp` + 1.
  if (controller.GetCurrentTimestampMilliseconds() > _nextRollTimestamp) {
    const bool hasEnergy = controller.HasEnoughEnergy();
    if (!hasEnergy) SetAutoMode(false);
    return hasEnergy;
  }
  auto* runner = Services::Core()->CoroutineRunner();
  // A press during the cooldown is simply dropped. Only the auto mode tries again, and an earlier
  // retry is stopped first so that they do not pile up.
  if (_isAutoMode && runner != nullptr) {
    runner->Stop(_rollCooldownRoutine);
    _rollCooldownRoutine = runner->ScheduleWithTimestamp(
        WhileAlive(this, [this] { RunNextAutoRoll(0); }), _nextRollTimestamp + 1, [life = Ref(&controller)] {
          // Without the controller the clock reads the largest value, so the wait does not hang on
          // an object that is gone.
          return life ? life->GetCurrentTimestampMilliseconds() : std::numeric_limits<std::int64_t>::max();
        });
  }
  return false;
}

void HomeRollButton::Run() {
  auto* controller = PartsContainer::Get<HomeRollController>();
  if (controller == nullptr || !CanPlay(*controller)) return;
  controller->OnRollResult().Subscribe(this, &HomeRollButton::OnRollResult);
  // Lowered before Roll(), so that a nested Run() would be refused. If Roll() declines, both are
  // raised again at once, or the button would stay locked.
  _rewardPresented = _animationFinished = false;
  if (!controller->Roll(ForcedMove(), _isAutoMode)) {
    _rewardPresented = _animationFinished = true;
    if (!controller->HasEnoughEnergy()) SetAutoMode(false);
    return;
  }
  ShowReady();
  RaiseEvent<HomeRollEventData>(HomeRollEventData::ActionType::Start);
  _nextRollTimestamp = controller->GetCurrentTimestampMilliseconds() + HomeRollController::RollCooldown;
}

std::string HomeRollButton::ForcedMove() const {
  return HasDevTools() && _forcedMove ? _forcedMove->CaptionText() : std::string();
}

void HomeRollButton::OnRollResult(std::shared_ptr<const HomeMove>& move) {
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    // Each subscription serves one result, and Run() subscribes again for the next roll. A move
    // that is not null needs nothing more here, as the two events finish the roll.
    controller->OnRollResult().Unsubscribe(this, &HomeRollButton::OnRollResult);
  }
  if (!move) OnRollError();
}

void HomeRollButton::OnRollError() {
  SetAutoMode(false);
  _rewardPresented = _animationFinished = true;
  ShowReady();
  RaiseEvent<HomeRollEventData>(HomeRollEventData::ActionType::Error);
}

}  // namespace Parts
