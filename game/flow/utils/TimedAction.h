#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Sequence.h"

namespace Zemlo {

// Runs an action once, at a server time. Another start replaces the action that waits, and the destructor drops it.
class TimedAction {
 public:
  TimedAction() = default;
  TimedAction(const TimedAction&) = delete;
  TimedAction& operator=(const TimedAction&) = delete;
  ~TimedAction() { Stop(); }

  void StartAt(std::int64_t timestamp, std::function<void()> action);
  void Stop();

 private:
  SequenceHandle _waiting;
};

}  // namespace Zemlo
