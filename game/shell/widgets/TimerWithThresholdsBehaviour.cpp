#include "game/shell/widgets/TimerWithThresholdsBehaviour.h"

#include "engine/base/Type.h"

namespace Zemlo {

TYPE(TimerWithThresholdsBehaviour, GenericTimerBehaviour) {}

void TimerWithThresholdsBehaviour::SetTimer(Clock currentTimestamp, std::int64_t endTimestamp,
                                            std::function<void()> timerEndedAction) {
  // First, because the base ticks at once and would run the old thresholds against the new time.
  _callbacks.clear();
  ++_timerNo;
  GenericTimerBehaviour::SetTimer(std::move(currentTimestamp), endTimestamp, std::move(timerEndedAction));
}

void TimerWithThresholdsBehaviour::AddThreshold(std::int64_t secondsFromEnd, std::function<void()> callback) {
  if (!callback) return;
  if (secondsFromEnd < GetSecondsLeft()) {
    _callbacks.push_back({secondsFromEnd, std::move(callback)});
  } else {
    callback();
  }
}

void TimerWithThresholdsBehaviour::OnTick(std::int64_t secondsLeft) {
  const int timerNo = _timerNo;  // an action may set the timer again
  for (std::size_t index = _callbacks.size(); timerNo == _timerNo && index-- > 0;) {
    if (_callbacks[index].SecondsFromEnd < secondsLeft) continue;
    const auto action = std::move(_callbacks[index].Action);
    _callbacks.erase(_callbacks.begin() + static_cast<std::ptrdiff_t>(index));
    action();
  }
}

}  // namespace Zemlo
