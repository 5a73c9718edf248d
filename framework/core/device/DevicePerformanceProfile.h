#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

enum class DeviceMemory { High = 0, Medium = 1, Low = 2 };
enum class DeviceGraphicsQuality { HD = 100, SD = 50 };

// Derives memory and graphics tiers from the device's RAM.
struct DevicePerformanceProfile {
  static constexpr std::int32_t LOW_MEM_MAX_RAM_GB = 2;
  static constexpr std::int32_t MEDIUM_MEM_MAX_RAM_GB = 4;

  DeviceMemory GetMemoryProfile() const;
  DeviceGraphicsQuality GetGraphicsQuality() const;

  // Developer overrides that simulate the matching RAM size. Both return the resulting quality.
  static std::string ForceGraphicsQuality(std::optional<DeviceGraphicsQuality> quality = {});
  static std::string ResetForcedGraphicsQuality();

  static std::int32_t GraphicsQualityToMemory(DeviceGraphicsQuality quality);  // in gigabytes
  static DeviceGraphicsQuality MemoryToGraphicsQuality(std::int32_t memoryGB);
};

}  // namespace Halvik
