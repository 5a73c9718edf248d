/*
 * Connects the season's lottery schedule to the shared timed-event updates: the provider hands
 * over the schedule and wraps a given update timestamp in a lottery-specific type that listeners
 * can subscribe to.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/updates/TimedGameEventUpdatesProvider.h"
#include "game/events/lottery/model/LotteryEvents.h"

namespace Zemlo {

// Raised when a lottery event starts or ends.
struct LotteryEventUpdateData : IGameEventUpdate {
  using IGameEventUpdate::IGameEventUpdate;
};

class LotteryEventUpdatesProvider : public TimedGameEventUpdatesProvider<SeasonLotteryEvents, Season> {
 protected:
  const SeasonLotteryEvents* TimedEventsProvider() const override;
  std::shared_ptr<IGameEventUpdate> CreateGameEventUpdate(std::int64_t updateTs) const override;
};

}  // namespace Zemlo
