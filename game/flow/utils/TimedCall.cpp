#include "game/flow/utils/TimedCall.h"

#include "framework/core/engine/ICoroutineRunner.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

void TimedCall::Schedule(std::int64_t timestamp, std::function<void()> action) {
  Cancel();
  if (auto* runner = FindService<ICoroutineRunner>()) {
    _waiting = runner->ScheduleWithTimestamp(std::move(action), timestamp, GameServices::GetCurrentTimestamp);
  }
}

}  // namespace Zemlo
