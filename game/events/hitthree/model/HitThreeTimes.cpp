/*
 * Links the season's event schedule to two timed mechanisms: the updates raised for the events and
 * the time until which a milestone gift is held back. Both read the schedule from
 * HitThreeDataProvider.
 */
#include "game/events/hitthree/model/HitThreeTimes.h"

#include "game/events/hitthree/model/HitThreeDataProvider.h"

namespace Zemlo {

// The season holds the events, so the pointer stays valid while the updates are created.
const SeasonHitThreeEvents* HitThreeEventUpdatesProvider::TimedEventsProvider() const {
  return HitThreeDataProvider::SeasonHitThreeEvents().get();
}

std::shared_ptr<IGameEventUpdate> HitThreeEventUpdatesProvider::CreateGameEventUpdate(std::int64_t updateTs) const {
  return std::make_shared<HitThreeEventUpdateData>(updateTs);
}

std::int64_t HitThreeEventTimedGiftsTimestampsProvider::GetTimedGiftTimestamp(const Gift& gift) {
  const auto schedule = HitThreeDataProvider::SeasonHitThreeEvents();
  const auto event = schedule ? schedule->Find(gift.HitThreeEventId.Value()) : nullptr;
  // A gift from before the event's start, or without a scheduled event, gets 0 instead of an end
  // time.
  const bool isOfThisRun = event && gift.Timestamp >= event->StartTimestamp.Value();
  return isOfThisRun ? event->EndTimestamp.Value() : 0;
}

}  // namespace Zemlo
