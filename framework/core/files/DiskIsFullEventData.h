#pragma once

#include <exception>
#include <utility>

#include "framework/core/IEventData.h"

namespace Halvik {

// Published when something could not be written for want of room; once, until a whole file can be saved again.
struct DiskIsFullEventData : IEventData {
  explicit DiskIsFullEventData(std::exception_ptr exception) : Exception(std::move(exception)) {}

  std::exception_ptr Exception;
};

}  // namespace Halvik
