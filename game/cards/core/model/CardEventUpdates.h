/*
 * Provides the update sources for card events and exchange events. The two providers have the same
 * shape and differ only in the events that they read and the type of update that they create for a
 * given time.
 */
#pragma once

#include <memory>

#include "framework/data/updates/TimedGameEventUpdatesProvider.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/cards/core/model/ExchangeEvents.h"

namespace Zemlo {

// Published when a card event or an exchange event starts, ends or opens a set. Views then read the season again.
struct CurrentEventUpdateEventData : IGameEventUpdate {
  using IGameEventUpdate::IGameEventUpdate;
};
// Adds no data; its type alone tells a card event's update from an exchange event's.
struct CollectibleEventUpdateData : CurrentEventUpdateEventData {
  using CurrentEventUpdateEventData::CurrentEventUpdateEventData;
};
struct ExchangeEventUpdateData : CurrentEventUpdateEventData {
  using CurrentEventUpdateEventData::CurrentEventUpdateEventData;
};

class CollectibleEventUpdatesProvider : public TimedGameEventUpdatesProvider<CollectibleEvents, Season> {
 protected:
  // Does not pass on ownership, and may be null because a season need not have card events.
  const CollectibleEvents* TimedEventsProvider() const override;
  std::shared_ptr<IGameEventUpdate> CreateGameEventUpdate(std::int64_t updateTs) const override {
    return std::make_shared<CollectibleEventUpdateData>(updateTs);
  }
};

class ExchangeEventUpdatesProvider : public TimedGameEventUpdatesProvider<ExchangeEvents, Season> {
 protected:
  const ExchangeEvents* TimedEventsProvider() const override;
  // The result is handed out as the base type, but keeps its concrete type for listeners that need
  // it.
  std::shared_ptr<IGameEventUpdate> CreateGameEventUpdate(std::int64_t updateTs) const override {
    return std::make_shared<ExchangeEventUpdateData>(updateTs);
  }
};

}  // namespace Zemlo
