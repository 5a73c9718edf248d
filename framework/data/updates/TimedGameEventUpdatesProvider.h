#pragma once

#include <unordered_set>

#include "framework/core/ServiceLocator.h"
#include "framework/data/updates/IGameEventUpdatesProvider.h"
#include "framework/data/updates/ITimedEvent.h"

namespace Halvik {

// Provides one update for each distinct timestamp of its timed events. TDataUpdate is the hub event that signals a
// change to the events themselves.
template <std::derived_from<ITimedEventsProvider> TProvider, class TDataUpdate = TProvider>
class TimedGameEventUpdatesProvider : public Tracked,
                                      public IGameEventUpdatesProvider,
                                      public IEventListener<TDataUpdate> {
 public:
  TimedGameEventUpdatesProvider() {
    if (ServiceLocator* services = Services::Internal()) services->EventsHub->Subscribe<TDataUpdate>(this);
  }

  IWeakObservable<>& UpdatesScheduleChangedEvent() override { return _updatesScheduleChangedEvent; }

  std::vector<std::shared_ptr<IGameEventUpdate>> GetGameEventUpdates() const override {
    std::vector<std::shared_ptr<IGameEventUpdate>> updates;
    const TProvider* provider = TimedEventsProvider();
    if (provider == nullptr) return updates;
    std::unordered_set<std::int64_t> known;
    for (const ITimedEvent* event : provider->GetTimedEvents()) {
      for (const std::int64_t timestamp : event->GetUpdateTimestamps()) {
        if (known.insert(timestamp).second) updates.push_back(CreateGameEventUpdate(timestamp));
      }
    }
    return updates;
  }

  void OnEvent(TDataUpdate&) override { _updatesScheduleChangedEvent.Raise(); }

 protected:
  // Called on every query. Returns null if there are currently no events.
  virtual const TProvider* TimedEventsProvider() const = 0;
  virtual std::shared_ptr<IGameEventUpdate> CreateGameEventUpdate(std::int64_t updateTs) const = 0;

 private:
  WeakEvent<> _updatesScheduleChangedEvent;
};

}  // namespace Halvik
