#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "framework/ui/widgets/GenericTimerBehaviour.h"

namespace Zemlo {

// A countdown that also calls back at given times before its end.
class TimerWithThresholdsBehaviour : public GenericTimerBehaviour {
 public:
  // Forgets all thresholds.
  void SetTimer(Clock currentTimestamp, std::int64_t endTimestamp,
                std::function<void()> timerEndedAction = nullptr) override;
  // A threshold that has passed runs at once. Those that become due together run in reverse order of adding.
  void AddThreshold(std::int64_t secondsFromEnd, std::function<void()> callback);

 protected:
  void OnTick(std::int64_t secondsLeft) override;

 private:
  struct TimerCallback {
    std::int64_t SecondsFromEnd = 0;
    std::function<void()> Action;
  };

  std::vector<TimerCallback> _callbacks;
  int _timerNo = 0;  // incremented by SetTimer
};

}  // namespace Zemlo
