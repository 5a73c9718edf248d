#pragma once

#include <string>

#include "engine/base/Namespaces.h"

namespace Engine {

enum class NetworkKind { None, Carrier, Local };

// What the device says about itself. Read once; the window's part fills in GraphicsDevice when it opens.
struct DeviceFacts {
  std::string Name;
  std::string Model;
  std::string GraphicsDevice;
  std::string UniqueId;  // made at the first start and kept
  std::string OperatingSystem;
  std::string DeviceType = "Handheld";
  int MemoryMegabytes = 0;
  std::string Language;  // "en"; empty when the system does not tell
  std::string Country;   // "US"; the same

  static DeviceFacts& Get();
  // Looked up at each call.
  static NetworkKind Network();
};

}  // namespace Engine
