#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Promise.h"
#include "framework/core/IEventData.h"
#include "framework/core/ILogger.h"

namespace Halvik::Data {

// Published while files are installed, for the loading screen.
struct StaticDataInstallationProgress : IEventData {
  StaticDataInstallationProgress(std::int32_t total, std::int32_t completed) : Total(total), Completed(completed) {}

  std::int32_t Total;
  std::int32_t Completed;
};

struct StaticDataInstaller {
  // What the installed configuration is known by: the game's version. Who works on the game gets what he last built.
  static std::string ShippedVersion();

  // Puts the configuration that ships with the game in the place of the one on this device, one file a frame. Rejected
  // when not all of it could be copied: then the old one is still there.
  static Promise<> Install(const std::shared_ptr<ILogger>& logger);
  static void Uninstall(ILogger& logger);
};

// The text of one group as it ships with the game; none when it does not. Throws when it cannot be read.
std::optional<std::string> LoadFromStreamingAssets(std::string_view groupName);

}  // namespace Halvik::Data
