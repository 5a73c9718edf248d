#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Something whose state changes at moments that are known before.
class ITimedEvent {
 public:
  virtual ~ITimedEvent() = default;
  virtual std::vector<std::int64_t> GetUpdateTimestamps() const = 0;
};

class ITimedEventsProvider {
 public:
  virtual ~ITimedEventsProvider() = default;
  virtual std::vector<const ITimedEvent*> GetTimedEvents() const = 0;
};

}  // namespace Halvik
