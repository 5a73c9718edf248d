#pragma once

#include <chrono>

#include "engine/base/Namespaces.h"

namespace Engine {

// The device's clocks. Use these instead of the standard ones, so that a test driver can step them. Thread-safe.
class DeviceClock {
 public:
  static std::chrono::system_clock::time_point Now();
  static std::time_t UnixSeconds() { return std::chrono::system_clock::to_time_t(Now()); }
  static std::chrono::steady_clock::time_point Steady();

  // Stops both clocks at this time since 1970. From then on they move only with further calls.
  static void StepTo(std::chrono::microseconds unixTime);
  static void UseRealTime();
};

}  // namespace Engine
