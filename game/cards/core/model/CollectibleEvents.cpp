/*
 * Answers which card events are running, still to come or over, when their sets open and how long
 * their rewards are held back. Whether an event is running follows from its own times, but which
 * sets belong to it follows from the static definition with the same id. The unlock list adds only
 * opening times, so a set that is missing there can still be part of the event.
 */
#include "game/cards/core/model/CollectibleEvents.h"

#include <algorithm>
#include <limits>

#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/model/CollectibleExtensions.h"

namespace Zemlo {

TYPE(EventCollectiblesSetUnlockData, Bridge) {
  Member("id", &EventCollectiblesSetUnlockData::Id);
  Member("unlock_ts", &EventCollectiblesSetUnlockData::UnlockTimestamp);
}
TYPE(CollectibleEvent, SeasonEvent) {
  Member("packs", &CollectibleEvent::Chests);
  Member("decks", &CollectibleEvent::SetsUnlockData);
}

// Built anew on each call. Null entries are skipped, and if a set is listed twice, the later entry
// replaces the earlier one.
std::map<std::uint64_t, std::int64_t> CollectibleEvent::SetsUnlockTimestamps() const {
  std::map<std::uint64_t, std::int64_t> timestamps;
  if (!SetsUnlockData) return timestamps;
  for (const auto& set : SetsUnlockData->Value()) {
    if (set) timestamps[set->Id] = set->UnlockTimestamp;
  }
  return timestamps;
}

// A set without a time of its own is open from the start.
bool CollectibleEvent::IsSetUnlocked(std::uint64_t setId, std::int64_t currentTimestamp) const {
  const auto timestamps = SetsUnlockTimestamps();
  const auto unlock = timestamps.find(setId);
  // The opening time itself counts as open: with an unlock time of 500, the set is closed at 499
  // and open at 500.
  return unlock == timestamps.end() || currentTimestamp >= unlock->second;
}

std::vector<std::int64_t> CollectibleEvent::GetUpdateTimestamps() const {
  std::vector<std::int64_t> timestamps = SeasonEvent::GetUpdateTimestamps();
  for (const auto& [set, timestamp] : SetsUnlockTimestamps()) timestamps.push_back(timestamp);
  // The sort has to come first because unique only drops equal neighbours. A start of 100, an end
  // of 900 and sets that open at 300 and 100 give 100, 300, 900.
  std::ranges::sort(timestamps);
  const auto repeated = std::ranges::unique(timestamps);
  timestamps.erase(repeated.begin(), repeated.end());
  return timestamps;
}

namespace {

// Keeps the order of the array and shares the events instead of copying them. The null check comes
// first, so the predicate can take a reference.
template <class F>
std::vector<CollectibleEvents::Event> Matching(const CollectibleEvents& events, F&& matches) {
  std::vector<CollectibleEvents::Event> found;
  std::ranges::copy_if(events.Value(), std::back_inserter(found),
                       [&](const auto& event) { return event && matches(*event); });
  return found;
}

// An event without a static definition contains no sets, so it is passed over when a set is looked
// up.
bool ContainsSet(const CollectibleEvent& event, std::uint64_t setId) {
  const auto definition = FindCardEvent(event.Id.Value());
  return definition && definition->HasSet(setId);
}

}  // namespace

std::vector<CollectibleEvents::Event> CollectibleEvents::GetCurrentEvents(std::int64_t currentTimestamp) const {
  return Matching(*this,
                  [&](const auto& event) { return event.GetState(currentTimestamp) == SeasonEventState::Active; });
}

std::vector<CollectibleEvents::Event> CollectibleEvents::GetNotExpiredEvents(std::int64_t currentTimestamp) const {
  return Matching(*this,
                  [&](const auto& event) { return event.GetState(currentTimestamp) != SeasonEventState::Finished; });
}

CollectibleEvents::Event CollectibleEvents::GetCurrentEventContainingSet(std::uint64_t collectiblesSetId,
                                                                         std::int64_t currentTimestamp) const {
  for (const Event& event : GetCurrentEvents(currentTimestamp)) {
    if (ContainsSet(*event, collectiblesSetId)) return event;
  }
  return nullptr;
}

bool CollectibleEvents::IsEventCollectibleSetExpired(std::uint64_t collectiblesSetId,
                                                     std::int64_t currentTimestamp) const {
  // This also holds for a set that was never in an event, and when there are no unfinished events
  // at all, as none_of is true for an empty list.
  return std::ranges::none_of(GetNotExpiredEvents(currentTimestamp),
                              [&](const Event& event) { return ContainsSet(*event, collectiblesSetId); });
}

CollectibleEvents::Event CollectibleEvents::Get(std::uint64_t id) const {
  const auto found =
      std::ranges::find_if(Value(), [id](const auto& event) { return event && event->Id.Value() == id; });
  return found == Value().end() ? nullptr : *found;
}

// The raw pointers do not keep the events alive, so they must not be used after the array has
// dropped them.
std::vector<const ITimedEvent*> CollectibleEvents::GetTimedEvents() const {
  std::vector<const ITimedEvent*> events;
  for (const auto& event : Value()) {
    if (event) events.push_back(event.get());
  }
  return events;
}

std::shared_ptr<CollectibleEvents> SeasonExtensions::CollectibleEvents(const Season& season) {
  // The prefix Zemlo:: is needed because the plain name means this function here, not the class.
  return season.GetExtensionData<std::shared_ptr<Zemlo::CollectibleEvents>>("card_events");
}

// A gift that names no event gets the largest possible time, whereas 0 means that there is no end
// left to wait for, because the event is gone or the gift is from an earlier run.
std::int64_t CollectibleEventTimedGiftsTimestampsProvider::GetTimedGiftTimestamp(const Gift& gift) {
  const std::uint64_t id = GiftsExtensions::CollectibleEventId(&gift);
  if (id == 0) return std::numeric_limits<std::int64_t>::max();
  const auto events = CollectiblesDataProvider::CollectibleEvents();
  const auto event = events ? events->Get(id) : nullptr;
  // An event id can run again with new times. A gift from 150 waits until 200 if the event runs
  // from 100 to 200, but gets 0 if the event now starts at 300.
  const bool isOfThisRun = event && gift.Timestamp >= event->StartTimestamp.Value();
  return isOfThisRun ? event->EndTimestamp.Value() : 0;
}

}  // namespace Zemlo
