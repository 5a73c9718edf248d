/*
 * Schedules a single update for the moment a timestamp's displayed age changes, and cancels the
 * one before it.
 */
#include "game/shell/utils/AgeTimer.h"

#include "framework/core/engine/ICoroutineRunner.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

void AgeTimer::Schedule(std::int64_t timestamp, std::function<void()> update) {
  // Comes before the checks, so a rejected timestamp also cancels the earlier schedule.
  Stop();
  ICoroutineRunner* runner = GameServices::CoroutineRunner();
  const std::int64_t age = GameServices::GetCurrentTimestamp() - timestamp;
  if (runner == nullptr || timestamp < 1 || age >= DAY_IN_SECONDS) return;
  // An age of 30 gives 61, and 150 gives 60 * (2 + 1) = 180.
  const std::int64_t nextAge =
      age <= MINUTE_IN_SECONDS ? MINUTE_IN_SECONDS + 1 : MINUTE_IN_SECONDS * (age / MINUTE_IN_SECONDS + 1);
  _update = runner->ScheduleWithTimestamp(std::move(update), timestamp + nextAge, &GameServices::GetCurrentTimestamp);
}

void AgeTimer::Stop() {
  if (auto* runner = FindService<ICoroutineRunner>()) runner->Stop(_update);
}

}  // namespace Zemlo
