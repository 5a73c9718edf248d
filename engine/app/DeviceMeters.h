#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Namespaces.h"

namespace Engine {

enum class BatteryStatus { Unknown, Charging, Discharging, NotCharging, Full };

struct BatteryReading {
  BatteryStatus Status = BatteryStatus::Unknown;
  std::optional<float> Level;  // from 0 to 1; empty without a battery
};

// Live measurements of the process and the device. A figure that cannot be measured here is empty.
struct DeviceMeters {
  static std::optional<std::int64_t> ResidentBytes();
  static std::optional<std::int64_t> HeapUsedBytes();
  static std::optional<std::int64_t> HeapReservedBytes();
  static BatteryReading Battery();
  static std::int64_t MillisecondsSinceLaunch();
};

}  // namespace Engine
