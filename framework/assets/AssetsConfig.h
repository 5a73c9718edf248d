#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"
#include "framework/assets/WebRequestApiType.h"

namespace Engine {
class Sprite;
}

namespace Halvik {

// Settings of the load statistics.
struct AssetsStatsConfig {
  bool EnableStatsCollecting = false;
  std::int32_t SendingDelaySec = 5;
  std::int32_t MaxDataToSend = 1000;  // ids per list in one upload
  std::string Token;
  std::string API = "client/file-stats/";
};

// Settings of the asset pipeline: content/settings/Halvik/AssetsConfig.json.
struct AssetsConfig {
  using WebRequestApiType = Halvik::WebRequestApiType;

  static constexpr char ASSETS_DIR[] = "assets";                             // downloads, in the data folder
  static constexpr char INSTALLED_ASSETS_DIR[] = "assets_installed";         // installed copies, in the data folder
  static constexpr char STREAMING_ASSETS_DIR[] = "bundles_included";         // shipped copies, in the package
  static constexpr char INCLUDED_BUNDLES_TEXT_ASSET[] = "bundles_included";  // the list of shipped copies
  static constexpr char PATH_IN_RESOURCES[] = "Halvik/";
  static constexpr char FILE_NAME[] = "AssetsConfig";

  // Returns the path of a downloaded file, relative to the data folder.
  static std::string DownloadPath(std::string_view fileName) {
    return (ASSETS_DIR + std::string("/")).append(fileName);
  }

  // Logs an error and returns null if the settings are missing.
  static std::shared_ptr<const AssetsConfig> Get();

  // Returns the sprite from the first of RuntimeAtlases that has it, or null.
  std::shared_ptr<Sprite> GetSpriteFromRuntimeAtlas(std::string_view spriteName) const;

  std::uint32_t MaxConcurrentAssetsLoading = 20;
  std::uint32_t MaxConcurrentAssetsDownloading = 5;
  std::uint32_t WaitFramesBeforeAssetUnloadAndUpdate = 2;
  std::int32_t DownloadingTimeoutSec = 20;
  std::int32_t DownloadingRetries = 3;
  std::int32_t RetryDelayMS = 1000;
  std::int32_t BackgroundDownloadSleepMS = 10;
  bool CheckFileSize = false;
  std::vector<std::string> RuntimeAtlases;  // names of built-in atlases
  WebRequestApiType WebRequestApi = WebRequestApiType::EngineWebRequest;
  AssetsStatsConfig Stats;
};

}  // namespace Halvik
