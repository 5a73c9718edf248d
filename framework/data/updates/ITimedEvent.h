#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Halvik {

// An event whose state changes at times known in advance.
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
