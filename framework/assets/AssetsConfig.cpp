#include "framework/assets/AssetsConfig.h"

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "engine/ui/Sprites.h"
#include "framework/core/Services.h"

namespace Halvik {

TYPE(AssetsStatsConfig, void) {
  Member("EnableStatsCollecting", &AssetsStatsConfig::EnableStatsCollecting);
  Member("SendingDelaySec", &AssetsStatsConfig::SendingDelaySec);
  Member("MaxDataToSend", &AssetsStatsConfig::MaxDataToSend);
  Member("Token", &AssetsStatsConfig::Token);
  Member("API", &AssetsStatsConfig::API);
}

TYPE(AssetsConfig, void) {
  Member("MaxConcurrentAssetsLoading", &AssetsConfig::MaxConcurrentAssetsLoading);
  Member("MaxConcurrentAssetsDownloading", &AssetsConfig::MaxConcurrentAssetsDownloading);
  Member("WaitFramesBeforeAssetUnloadAndUpdate", &AssetsConfig::WaitFramesBeforeAssetUnloadAndUpdate);
  Member("DownloadingTimeoutSec", &AssetsConfig::DownloadingTimeoutSec);
  Member("DownloadingRetries", &AssetsConfig::DownloadingRetries);
  Member("RetryDelayMS", &AssetsConfig::RetryDelayMS);
  Member("BackgroundDownloadSleepMS", &AssetsConfig::BackgroundDownloadSleepMS);
  Member("CheckFileSize", &AssetsConfig::CheckFileSize);
  Member("RuntimeAtlases", &AssetsConfig::RuntimeAtlases);
  Member("WebRequestApi", &AssetsConfig::WebRequestApi);
  Member("Stats", &AssetsConfig::Stats);
}

std::shared_ptr<const AssetsConfig> AssetsConfig::Get() {
  const std::string path = std::string(PATH_IN_RESOURCES) + FILE_NAME;
  auto settings = Resources::Load<AssetsConfig>(path);
  if (!settings && Services::Initialized()) Services::Log()->Error("cannot get assets settings from: " + path);
  return settings;
}

std::shared_ptr<Sprite> AssetsConfig::GetSpriteFromRuntimeAtlas(std::string_view spriteName) const {
  for (const std::string& name : RuntimeAtlases) {
    const auto atlas = Sprites::FindAtlas(name);
    if (auto sprite = atlas ? atlas->Find(spriteName) : nullptr) return sprite;
  }
  return nullptr;
}

}  // namespace Halvik
