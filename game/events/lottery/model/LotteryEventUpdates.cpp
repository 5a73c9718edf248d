#include "game/events/lottery/model/LotteryEventUpdates.h"

#include "game/events/lottery/model/LotteryEventsDataProvider.h"

namespace Zemlo {

// The season holds the events, so the pointer stays valid while the updates are created.
const SeasonLotteryEvents* LotteryEventUpdatesProvider::TimedEventsProvider() const {
  return LotteryEventsDataProvider::SeasonEvents().get();
}

std::shared_ptr<IGameEventUpdate> LotteryEventUpdatesProvider::CreateGameEventUpdate(std::int64_t updateTs) const {
  return std::make_shared<LotteryEventUpdateData>(updateTs);
}

}  // namespace Zemlo
