#pragma once

#include <algorithm>
#include <functional>
#include <limits>

#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "game/flow/GameServices.h"
#include "game/flow/utils/TimedCall.h"
#include "game/seasons/tournaments/model/Tournaments.h"

namespace Zemlo {

// Waits for the next moment at which a battle of a tournament begins or ends, which no message announces. A battle is
// over in the second after its end.
class CalendarClock {
 public:
  void Wait(std::int64_t tournamentId, std::function<void()> action) {
    const std::int64_t next = NextChange(tournamentId);
    if (next == Never) {
      Stop();
    } else {
      _waiting.Schedule(next, std::move(action));
    }
  }

  void Stop() { _waiting.Cancel(); }

 private:
  static constexpr std::int64_t Never = std::numeric_limits<std::int64_t>::max();

  static std::int64_t NextChange(std::int64_t tournamentId) {
    std::int64_t next = Never;
    const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
    if (!calendar) return next;
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    for (const ITimedEvent* battle : calendar->GetTimedEvents()) {
      for (const std::int64_t moment : battle->GetUpdateTimestamps()) {
        if (moment >= now) next = std::min(next, moment > now ? moment : now + 1);
      }
    }
    return next;
  }

  TimedCall _waiting;
};

}  // namespace Zemlo
