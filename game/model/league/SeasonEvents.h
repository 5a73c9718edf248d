#pragma once

#include <concepts>
#include <memory>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/updates/ITimedEvent.h"
#include "game/model/league/Season.h"

namespace Zemlo {

// The events of one kind, in server order.
template <std::derived_from<SeasonEvent> T>
class SeasonEvents : public Array<T>, public ITimedEventsProvider {
 public:
  // Returns the first event active at the given time, or null.
  std::shared_ptr<T> GetActive(std::int64_t currentTimestamp) const {
    for (const auto& event : this->Value()) {
      if (event && event->GetState(currentTimestamp) == SeasonEventState::Active) return event;
    }
    return nullptr;
  }
  std::vector<const ITimedEvent*> GetTimedEvents() const override {
    std::vector<const ITimedEvent*> events;
    for (const auto& event : this->Value()) {
      if (event) events.push_back(event.get());
    }
    return events;
  }
};

}  // namespace Zemlo
