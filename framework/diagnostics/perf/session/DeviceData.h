/*
 * Describes the device and the run, and extends that description with the recorder results sent as
 * the main part of an upload.
 */
#pragma once

#include <map>
#include <optional>
#include <string>

#include "framework/diagnostics/perf/recorders/IRecorder.h"

namespace Halvik::PerformanceMonitoring {

struct DeviceData {
  std::string Version;
  std::string Platform;
  std::string Device;
  std::string Model;
  std::int32_t RamMemory = 0;  // in megabytes
  std::string GPU;
  std::string DeviceID;
  std::string OS;
  std::int64_t Timestamp = 0;  // the session's id
  std::string Environment;
  std::optional<std::string> UserId;
  std::string GameName;

  std::string ToString() const;
};

struct MainData : DeviceData {
  std::map<std::string, RecorderData> Session;  // by recorder name
};

// The overload is chosen by static type. A MainData passed as a DeviceData reference would be
// written without its Session.
std::string SerializeDeviceData(const DeviceData& data);
std::string SerializeDeviceData(const MainData& data);

}  // namespace Halvik::PerformanceMonitoring
