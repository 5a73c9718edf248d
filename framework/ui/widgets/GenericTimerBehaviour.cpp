/*
 * Runs a countdown against a clock supplied by the caller and writes the remaining time to a
 * label, a text setter or both. SetTimer stores the clock, the end and the action, then starts a
 * sequence on the global runner, which calls Tick whenever the number of seconds left changes. The
 * shared counter `_turn` tells a sequence whether it is still the current one: starting or
 * stopping raises it, and an older sequence then ends by itself. Ending takes the action out
 * before running it, so it can run only once and may safely set a new timer.
 */
#include "framework/ui/widgets/GenericTimerBehaviour.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/base/TypeName.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

ENUM(GenericTimerType, Formatted, Stopwatch, StopwatchWithDays);

TYPE(GenericTimerBehaviour, Component) {
  Field("_timerLabelMultiSwitch", &GenericTimerBehaviour::_timerLabelMultiSwitch).Optional();
  Field("_timerText", &GenericTimerBehaviour::_timerText).Optional();
  Field("_timerTextSetter", &GenericTimerBehaviour::_timerTextSetter).Unless("_timerText");
  Field("_canBeNegative", &GenericTimerBehaviour::_canBeNegative);
  Field("_timerType", &GenericTimerBehaviour::_timerType);
  Handler("StopAndHideTimer", &GenericTimerBehaviour::StopAndHideTimer);
  Handler("OnTimerEnded", &GenericTimerBehaviour::OnTimerEnded);
}

namespace {

enum class Shown { Timer, Nothing };

constexpr double SecondsBetweenChecks = 0.1;

}  // namespace

void GenericTimerBehaviour::SetTimer(Clock currentTimestamp, std::int64_t endTimestamp,
                                     std::function<void()> timerEndedAction) {
  if (!CountSet()) return;
  // Must be worked out before the fields below are overwritten.
  const bool isCountingToSameEnd = _wasSet && _endTimestamp == endTimestamp;
  _currentTimestamp = std::move(currentTimestamp);
  _endTimestamp = endTimestamp;
  _timerEndedAction = std::move(timerEndedAction);
  _wasSet = true;
  if (GetSecondsLeft() < 1 && !_canBeNegative) {
    // Views are often refreshed at the very end. The next tick then runs the action.
    if (!isCountingToSameEnd) StopAndHideTimer();
    // For the same end, the running sequence is left alone and will find the newly stored action.
    return;
  }
  if (_timerLabelMultiSwitch) _timerLabelMultiSwitch->SetState(Shown::Timer);
  StartTicking();
}

// Guards against loops that set the timer repeatedly in one frame.
bool GenericTimerBehaviour::CountSet() {
  const std::int32_t frame = Time::FrameCount();
  if (std::exchange(_timerSetFrame, frame) != frame) _setOnSameFrameCounter = 0;
  // The eleventh call in one frame is the first to be refused; the timer then keeps its previous
  // clock, end and action.
  if (++_setOnSameFrameCounter <= MAX_SET_FOR_SAME_FRAME) return true;
  Services::Log()->Warning(
      Format("{0} set {1} on same frame, is it a bug?", ShortTypeName(typeid(*this)), _setOnSameFrameCounter), {},
      &Host());
  return false;
}

// Drops the action without running it. Code that still needs the action must take it out first, as
// OnTimerEnded does.
void GenericTimerBehaviour::StopAndHideTimer() {
  StopTicking();
  _timerEndedAction = nullptr;
  _wasSet = false;
  if (_timerLabelMultiSwitch) _timerLabelMultiSwitch->SetState(Shown::Nothing);
  if (_timerText) _timerText->SetText("");
  if (_timerTextSetter) _timerTextSetter->SetText("");
}

std::int64_t GenericTimerBehaviour::GetSecondsLeft() const {
  // Without a clock the time counts as up.
  if (!_currentTimestamp) return 0;
  const std::int64_t left = _endTimestamp - _currentTimestamp();
  return _canBeNegative ? left : std::max<std::int64_t>(left, 0);
}

std::string GenericTimerBehaviour::GetTimerText(GenericTimerType timerType) const {
  const std::int64_t left = GetSecondsLeft();
  if (timerType == GenericTimerType::Stopwatch) return TimeFormatter::StopWatch(left);
  ILocalization* localization = FindService<ILocalization>();
  return timerType == GenericTimerType::StopwatchWithDays ? TimeFormatter::StopWatchWithDays(left, localization)
                                                          : TimeFormatter::FormatToHumanReadable(left, 2, localization);
}

void GenericTimerBehaviour::ShowText() {
  const std::string text = GetTimerText(_timerType);
  if (_timerText) _timerText->SetText(text);
  if (_timerTextSetter) _timerTextSetter->SetText(text);
}

// Uses the global runner so that the timer keeps running while its object is inactive.
void GenericTimerBehaviour::StartTicking() {
  StopTicking();
  ICoroutineRunner* runner = FindService<ICoroutineRunner>();
  // Without a runner the text is written once and does not count down.
  if (runner == nullptr) {
    ShowText();
    return;
  }
  const int turn = _turn;
  const SequenceHandle ticking = runner->Run(TickEachSecond(this, turn));
  // The first tick can run inside Run and end or restart the timer. `_turn` has then moved on, and
  // storing this handle could overwrite that of a newer sequence.
  if (turn == _turn) _ticking = ticking;
}

void GenericTimerBehaviour::StopTicking() {
  ++_turn;  // the first tick may stop the timer before its handle is stored
  if (ICoroutineRunner* runner = FindService<ICoroutineRunner>()) runner->Stop(_ticking);
}

Sequence GenericTimerBehaviour::TickEachSecond(Ref<GenericTimerBehaviour> timer, int turn) {
  // The reference is tested first because the object may be destroyed during a wait.
  const auto isRunning = [&] { return timer && timer->_turn == turn; };
  while (isRunning()) {
    // Read before Tick, so that a second that passes while Tick runs is noticed by the loop below.
    const std::int64_t shown = timer->GetSecondsLeft();
    if (!timer->Tick()) co_return;
    // A wait of a whole second ends a little late each time, and in the end a number would be left out.
    do {
      // Checking ten times a second shows a new number about a tenth of a second late at most, at
      // normal frame rates, and the delay does not add up.
      co_await RealSeconds(SecondsBetweenChecks);
    } while (isRunning() && timer->GetSecondsLeft() == shown);
  }
}

bool GenericTimerBehaviour::Tick() {
  const std::int64_t left = GetSecondsLeft();
  OnTick(left);
  if (left < 1 && !_canBeNegative) {
    OnTimerEnded();
    return false;
  }
  ShowText();  // first: the action may hide the timer
  // A slow frame may have skipped 0.
  if (left < 1) RunEndAction();
  return true;
}

void GenericTimerBehaviour::OnTimerEnded() {
  // Must come before StopAndHideTimer, which clears the field.
  const auto action = std::exchange(_timerEndedAction, nullptr);
  StopAndHideTimer();
  if (action) action();  // may restart the timer
}

void GenericTimerBehaviour::RunEndAction() {
  const auto action = std::exchange(_timerEndedAction, nullptr);
  if (action) action();
}

void GenericTimerBehaviour::Awake() {
  // SetTimer may have been called before Awake; hiding the timer here would then discard it.
  if (!_wasSet) StopAndHideTimer();
}
void GenericTimerBehaviour::OnEnable() {
  if (!_wasSet) return;
  // Starting again replaces any sequence still running and refreshes the text at once.
  GetSecondsLeft() > 0 || _canBeNegative ? StartTicking() : StopAndHideTimer();
}
void GenericTimerBehaviour::OnDestroy() {
  StopTicking();
}

}  // namespace Halvik
