/*
 * Holds the version constants of the build and gives them out as text, as a parsed version or one
 * by one.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/core/ServiceLocator.h"

namespace Wavecrest {

// The version of this build.
class GameVersion {
 public:
  static constexpr std::string_view VERSION = "1.0.0";
  // Becomes the fourth part of the version string.
  static constexpr std::int32_t BUILD_NUMBER = 1;
  static constexpr std::string_view GIT_BRANCH = "master";
  static constexpr std::string_view MASTER_BRANCH = "master";

  GameVersion() = delete;

  // The three-part version followed by the build number: "1.0.0.1".
  static const Halvik::Version& Version();
  static std::string VersionString();

  static std::string_view GetVersionWithoutBuildNumber() { return VERSION; }
  static std::int32_t GetBuildNumber() { return BUILD_NUMBER; }
  static std::string_view GetBuildBranch() { return GIT_BRANCH; }
  // Compares two constants, so the answer is fixed when building: with "master" in both it is
  // true.
  static bool IsMasterBranch() { return GIT_BRANCH == MASTER_BRANCH; }
};

}  // namespace Wavecrest
