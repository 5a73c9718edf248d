#include "game/flow/utils/TimedAction.h"

#include "framework/core/engine/ICoroutineRunner.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

void TimedAction::StartAt(std::int64_t timestamp, std::function<void()> action) {
  Stop();
  _waiting = GameServices::CoroutineRunner()->ScheduleWithTimestamp(std::move(action), timestamp,
                                                                    &GameServices::GetCurrentTimestamp);
}

// There may be no runner left when the game ends.
void TimedAction::Stop() {
  if (auto* runner = _waiting ? FindService<ICoroutineRunner>() : nullptr) runner->Stop(_waiting);
}

}  // namespace Zemlo
