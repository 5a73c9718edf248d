#pragma once

#include <optional>

#include "framework/assets/catalogue/GraphicFiles.h"
#include "framework/assets/handles/AssetInfo.h"

// Turns catalogue entries into the files that this device should load. `all` may be null.
namespace Halvik::GraphicFilesExtensions {

// Returns nullopt for an unknown id. The info has no file name if no version of the file suits this game and device.
std::optional<AssetInfo> Convert(const GraphicFiles* all, const Version& gameVersion, std::uint64_t fileId,
                                 bool raiseErrorOnFail);
// Returns an empty info for an unknown name.
AssetInfo Convert(const GraphicFiles* all, const Version& gameVersion, std::string_view assetName);

struct ChosenFile {
  std::string FileName;
  DeviceGraphicsQuality Quality = DeviceGraphicsQuality::SD;
  std::int64_t Size = 0;
};
// Returns nullopt if no row is valid.
std::optional<ChosenFile> GetFileName(const GraphicFileVersions& rows, std::string_view name,
                                      std::string_view extension, const Version& gameVersion, Platform platform,
                                      bool hd);

}  // namespace Halvik::GraphicFilesExtensions
