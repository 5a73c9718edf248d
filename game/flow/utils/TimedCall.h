#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Sequence.h"

namespace Zemlo {

// A call at a moment of server time. Scheduling another one replaces it, and the end of its owner cancels it.
class TimedCall {
 public:
  TimedCall() = default;
  ~TimedCall() { Cancel(); }
  TimedCall(const TimedCall&) = delete;
  TimedCall& operator=(const TimedCall&) = delete;

  // The call comes a second from now if the moment has passed.
  void Schedule(std::int64_t timestamp, std::function<void()> action);
  void Cancel() { Sequences::Stop(_waiting); }
  bool IsWaiting() const { return _waiting.IsRunning(); }

 private:
  SequenceHandle _waiting;
};

}  // namespace Zemlo
