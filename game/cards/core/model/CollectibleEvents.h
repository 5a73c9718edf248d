#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "framework/data/Array.h"
#include "game/model/league/Season.h"
#include "game/shop/chests/model/SeasonChests.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// When a set of a card event opens.
class EventCollectiblesSetUnlockData : public Bridge {
 public:
  std::int32_t Index = 0;
  std::uint64_t Id = 0;  // set id
  std::int64_t UnlockTimestamp = 0;

  void SetIndex(std::int32_t index) { Index = index; }
};

// A period in which the event's sets can be collected. Its id is a key in StaticCollectibleEvents.
class CollectibleEvent : public SeasonEvent {
 public:
  std::int32_t Index = 0;
  std::shared_ptr<SeasonChestCollection> Chests;  // offered during the event
  std::shared_ptr<Array<EventCollectiblesSetUnlockData>> SetsUnlockData;

  void SetIndex(std::int32_t index) { Index = index; }

  std::map<std::uint64_t, std::int64_t> SetsUnlockTimestamps() const;  // by set id
  bool IsSetUnlocked(std::uint64_t setId, std::int64_t currentTimestamp) const;
  // The start, the end and the times at which sets open, each once.
  std::vector<std::int64_t> GetUpdateTimestamps() const override;
};

class CollectibleEvents : public Array<CollectibleEvent>, public ITimedEventsProvider {
 public:
  using Event = std::shared_ptr<CollectibleEvent>;

  std::vector<Event> GetCurrentEvents(std::int64_t currentTimestamp) const;
  std::vector<Event> GetNotExpiredEvents(std::int64_t currentTimestamp) const;  // running and future ones
  // The first running event with the set, or null.
  Event GetCurrentEventContainingSet(std::uint64_t collectiblesSetId, std::int64_t currentTimestamp) const;
  // True if neither a running nor a future event has the set.
  bool IsEventCollectibleSetExpired(std::uint64_t collectiblesSetId, std::int64_t currentTimestamp) const;
  Event Get(std::uint64_t id) const;

  std::vector<const ITimedEvent*> GetTimedEvents() const override;
};

namespace SeasonExtensions {

// Null if the season has no card events.
std::shared_ptr<Zemlo::CollectibleEvents> CollectibleEvents(const Season& season);

}  // namespace SeasonExtensions

// Hides the rewards of a card event until the event has ended.
class CollectibleEventTimedGiftsTimestampsProvider : public ITimedGiftsTimestampsProvider {
 public:
  GiftGroup Type() const override { return GiftGroup::CardEvent; }
  std::int64_t GetTimedGiftTimestamp(const Gift& gift) override;
};

}  // namespace Zemlo
