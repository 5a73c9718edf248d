#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/updates/TimedGameEventUpdatesProvider.h"
#include "game/events/hitthree/model/HitThreeEvents.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// Raised when a hit-three event starts or ends.
struct HitThreeEventUpdateData : IGameEventUpdate {
  using IGameEventUpdate::IGameEventUpdate;
};

class HitThreeEventUpdatesProvider : public TimedGameEventUpdatesProvider<SeasonHitThreeEvents, Season> {
 protected:
  const SeasonHitThreeEvents* TimedEventsProvider() const override;
  std::shared_ptr<IGameEventUpdate> CreateGameEventUpdate(std::int64_t updateTs) const override;
};

// Keeps the milestones' gifts out of the list of gifts until their event has ended.
class HitThreeEventTimedGiftsTimestampsProvider : public ITimedGiftsTimestampsProvider {
 public:
  GiftGroup Type() const override { return GiftGroup::HitThreeEventMilestone; }
  std::int64_t GetTimedGiftTimestamp(const Gift& gift) override;
};

}  // namespace Zemlo
