#pragma once

#include "framework/assets/AssetsLoaderGenerator.h"

namespace Zemlo {

// Connects the asset pipeline to the game's catalogue, servers and local data. Also registers IStartAssets.
class AssetsLoaderGenerator : public Halvik::AssetsLoaderGenerator {
 public:
  // Looks files up in the static group "static_files", for the running game version.
  std::shared_ptr<IFileIdToAssetConverter> GetConverter() override;
  std::string GetAssetsServerUrl() const override;
  std::string GetStatsServerUrl() const override;  // "<missing>" while no server is known
  std::int64_t GetFilesUpdatedTimestamp() const override;
  std::string StreamingAssetsInstalledVersion() const override;
  void SetStreamingAssetsInstalledVersion(const std::string& version) override;
  bool CleanOldAssetsWhenDownloading() const override { return true; }

 protected:
  void Start() override;
};

}  // namespace Zemlo
