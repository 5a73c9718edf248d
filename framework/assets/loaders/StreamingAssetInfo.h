#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/ILogger.h"

namespace Halvik {

// A file that is shipped inside the app package.
struct StreamingAssetInfo {
  std::uint64_t Id = 0;
  std::int32_t Quality = 0;  // a DeviceGraphicsQuality
  std::string FileName;
};

// Returns the path of a shipped file relative to the package, where all names are in lower case.
std::string ShippedAssetPath(std::string_view fileName);

// Reads the list of shipped files. Returns nullopt if the package has no list or it is unreadable.
std::optional<std::vector<StreamingAssetInfo>> ReadShippedAssets(const std::filesystem::path& package, ILogger& logger);

}  // namespace Halvik
