#pragma once

#include <chrono>
#include <optional>
#include <string>

#include "engine/base/Namespaces.h"

namespace Engine {

enum class NetworkKind { None, Carrier, Local };

struct SimulatedNetwork {
  NetworkKind Kind = NetworkKind::Local;
  std::chrono::milliseconds HttpLatency{0};
};

// Device information, read once. The window sets GraphicsDevice when it opens.
struct DeviceFacts {
  std::string Name;
  std::string Model;
  std::string GraphicsDevice;
  std::string UniqueId;  // generated on first launch and persisted
  std::string OperatingSystem;
  std::string DeviceType = "Handheld";
  int MemoryMegabytes = 0;
  std::string Language;  // e.g. "en"; empty if unknown
  std::string Country;   // e.g. "US"; empty if unknown
  // Set by a test driver, in place of the machine's network.
  static inline std::optional<SimulatedNetwork> Simulated;

  static DeviceFacts& Get();
  // Not cached.
  static NetworkKind Network();
};

}  // namespace Engine
