/*
 * Sorts the device into tiers by the process-wide memory size in DeviceInfo, holding no state of
 * its own. Forcing a quality therefore means forcing a memory size that falls into the matching
 * tier.
 */
#include "framework/core/device/DevicePerformanceProfile.h"

#include "engine/base/Format.h"
#include "framework/core/device/DeviceInfo.h"

namespace Halvik {

ENUM(DeviceMemory, High, Medium, Low);
ENUM(DeviceGraphicsQuality, HD, SD);

DeviceMemory DevicePerformanceProfile::GetMemoryProfile() const {
  // Rounds up to whole gigabytes: 1900 MB counts as 2 and is Low, 2049 MB counts as 3 and is
  // Medium.
  const std::int32_t gigabytes = (DeviceInfo::PhysicalMemoryMB() + 1023) / 1024;
  if (gigabytes <= LOW_MEM_MAX_RAM_GB) return DeviceMemory::Low;
  return gigabytes <= MEDIUM_MEM_MAX_RAM_GB ? DeviceMemory::Medium : DeviceMemory::High;
}

DeviceGraphicsQuality DevicePerformanceProfile::GetGraphicsQuality() const {
  return GetMemoryProfile() == DeviceMemory::High ? DeviceGraphicsQuality::HD : DeviceGraphicsQuality::SD;
}

std::string DevicePerformanceProfile::ForceGraphicsQuality(std::optional<DeviceGraphicsQuality> quality) {
  if (quality) DeviceInfo::ForceRam(GraphicsQualityToMemory(*quality));
  // Read after the override, so outside developer mode this reports the unchanged quality.
  return Format("graphics quality: {0}", DeviceInfo::PerformanceProfile().GetGraphicsQuality());
}
std::string DevicePerformanceProfile::ResetForcedGraphicsQuality() {
  DeviceInfo::ClearForcedRam();
  return ForceGraphicsQuality();
}

// Each value must map back to its quality: 6 is above the medium limit of 4, and 2 is not.
std::int32_t DevicePerformanceProfile::GraphicsQualityToMemory(DeviceGraphicsQuality quality) {
  return quality == DeviceGraphicsQuality::HD ? 6 : 2;
}
DeviceGraphicsQuality DevicePerformanceProfile::MemoryToGraphicsQuality(std::int32_t memoryGB) {
  return memoryGB <= MEDIUM_MEM_MAX_RAM_GB ? DeviceGraphicsQuality::SD : DeviceGraphicsQuality::HD;
}

}  // namespace Halvik
