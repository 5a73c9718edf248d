#pragma once

#include <exception>
#include <utility>

#include "framework/core/IEventData.h"

namespace Halvik {

// Published when a write fails because the disk is full. Not repeated until a file has been saved successfully.
struct DiskIsFullEventData : IEventData {
  explicit DiskIsFullEventData(std::exception_ptr exception) : Exception(std::move(exception)) {}

  std::exception_ptr Exception;
};

}  // namespace Halvik
