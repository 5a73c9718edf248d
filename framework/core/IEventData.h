#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// Base class of events published on the events hub.
class IEventData {
 public:
  virtual ~IEventData() = default;

 protected:
  IEventData() = default;
  IEventData(const IEventData&) = default;
  IEventData& operator=(const IEventData&) = default;
};

}  // namespace Halvik
