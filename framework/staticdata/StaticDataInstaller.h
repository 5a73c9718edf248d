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
  // Identifies the shipped configuration: the game version, plus the build time in development builds.
  static std::string ShippedVersion();

  // False if an installed file has been lost.
  static bool IsComplete();

  // Replaces the device's configuration with the shipped one, copying one file per frame. If copying fails, the promise
  // is rejected and the old configuration stays.
  static Promise<> Install(const std::shared_ptr<ILogger>& logger);
  // Frees the space taken by an installation that failed or was killed.
  static void DiscardUnfinished();
  static void Uninstall(ILogger& logger);
};

// Returns a group's shipped text, or nullopt if it is not shipped. Throws if it is unreadable.
std::optional<std::string> LoadFromStreamingAssets(std::string_view groupName);

}  // namespace Halvik::Data
