/*
 * Binds the hit-three events to their data keys and searches the schedule by time or by id. The
 * player's own part is a root member of the live data, while the schedule belongs to the season as
 * extension data.
 */
#include "game/events/hitthree/model/HitThreeEvents.h"

#include "framework/data/RootMembers.h"
#include "game/model/league/Season.h"

namespace Zemlo {

TYPE(HitThreeEvent, Bridge) {
  Member("ht_pts", &HitThreeEvent::MyPlayerPoints);
  Member("ht_ranking", &HitThreeEvent::Ranking);
}
TYPE(SeasonHitThreeEvent, SeasonEvent) {}

// Creating this object is enough to tie the type to its key.
static const Data::RootMember<HitThreeEvents> HitThreeEventsMember("hit_three");

std::vector<std::shared_ptr<SeasonHitThreeEvent>> SeasonHitThreeEvents::GetCurrentEvents(std::int64_t timestamp) const {
  std::vector<std::shared_ptr<SeasonHitThreeEvent>> current;
  for (const auto& event : Value()) {
    // Several events can be active at once, and they keep the order of the schedule.
    if (event && event->GetState(timestamp) == SeasonEventState::Active) current.push_back(event);
  }
  return current;
}

std::shared_ptr<SeasonHitThreeEvent> SeasonHitThreeEvents::Find(std::uint64_t eventId) const {
  for (const auto& event : Value()) {
    // An id that has not been sent is ruled out before the comparison, so such an event cannot
    // match a search for 0.
    if (event && event->Id.IsSent() && event->Id.Value() == eventId) return event;
  }
  return nullptr;
}

std::shared_ptr<SeasonHitThreeEvents> SeasonExtensions::GetHitThreeEvents(const Season* season) {
  return season == nullptr ? nullptr
                           : season->GetExtensionData<std::shared_ptr<SeasonHitThreeEvents>>("hit_three_events");
}

}  // namespace Zemlo
