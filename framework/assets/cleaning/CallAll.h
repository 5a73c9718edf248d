#pragma once

#include <functional>
#include <vector>

#include "framework/core/ILogger.h"

namespace Halvik {

// Calls the callbacks in order. An exception is logged and does not keep the others from running.
inline void CallAll(const std::vector<std::function<void()>>& callbacks, ILogger& logger) {
  for (const auto& callback : callbacks) {
    try {
      callback();
    } catch (const std::exception&) {
      logger.Exception(std::current_exception());
    }
  }
}

}  // namespace Halvik
