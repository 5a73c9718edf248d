#pragma once

#include <memory>
#include <vector>

#include "framework/core/IEventData.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {

// Published when its timestamp is reached. Each feature derives its own type.
struct IGameEventUpdate : IEventData {
  explicit IGameEventUpdate(std::int64_t updateTimestamp) : UpdateTimestamp(updateTimestamp) {}

  std::int64_t UpdateTimestamp;  // in the unit of the service's clock
};

class IGameEventUpdatesProvider {
 public:
  virtual ~IGameEventUpdatesProvider() = default;

  // Raised when the timestamps may have changed.
  virtual IWeakObservable<>& UpdatesScheduleChangedEvent() = 0;
  virtual std::vector<std::shared_ptr<IGameEventUpdate>> GetGameEventUpdates() const = 0;
};

}  // namespace Halvik
