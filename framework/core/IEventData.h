#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// What can be published on the events hub.
class IEventData {
 public:
  virtual ~IEventData() = default;

 protected:
  IEventData() = default;
  IEventData(const IEventData&) = default;
  IEventData& operator=(const IEventData&) = default;
};

}  // namespace Halvik
