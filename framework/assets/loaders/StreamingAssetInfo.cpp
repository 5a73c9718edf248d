/*
 * Maps shipped file names to package paths and reads the JSON list of shipped files, where a
 * missing list is passed over silently but an unreadable one is logged.
 */
#include "framework/assets/loaders/StreamingAssetInfo.h"

#include "engine/base/File.h"
#include "engine/base/Type.h"
#include "framework/assets/AssetsConfig.h"

namespace Halvik {

TYPE(StreamingAssetInfo, void) {
  Member("Id", &StreamingAssetInfo::Id);
  Member("Quality", &StreamingAssetInfo::Quality);
  Member("FileName", &StreamingAssetInfo::FileName);
}

std::string ShippedAssetPath(std::string_view fileName) {
  std::string path = std::string(AssetsConfig::STREAMING_ASSETS_DIR) + "/";
  // Only the letters A to Z change, whatever the locale, so "Hero_01.PNG" becomes "hero_01.png"
  // and other bytes stay as they are.
  for (const char c : fileName) path += c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
  return path;
}

std::optional<std::vector<StreamingAssetInfo>> ReadShippedAssets(const std::filesystem::path& package,
                                                                 ILogger& logger) {
  std::string problem;
  try {
    const auto text = ReadFile(package / (std::string(AssetsConfig::INCLUDED_BUNDLES_TEXT_ASSET) + ".json"));
    if (!text) return std::nullopt;
    std::vector<StreamingAssetInfo> list;
    // A reported message rejects the whole list, even if some entries were read. If there are
    // several, the last one is logged.
    FromJson(*text, list, [&](std::string_view message, std::string_view) { problem = message; });
    if (problem.empty()) return list;
  } catch (const std::exception& error) {
    problem = error.what();
  }
  logger.Error("cannot read the list of shipped assets", {problem});
  return std::nullopt;
}

}  // namespace Halvik
