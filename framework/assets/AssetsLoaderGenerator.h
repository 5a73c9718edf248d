#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "framework/assets/cache/IAssetCache.h"
#include "framework/assets/catalogue/IFileIdToAssetConverter.h"

namespace Halvik {

class AssetBundleUnloadHelper;
class FileLoadersProvider;
class GraphicFilesHelper;

// Assembles the asset pipeline when it starts, and registers the AssetsLoader service. The game derives from it to
// supply the catalogue and the server addresses. Its scene object must live as long as assets are loaded.
class AssetsLoaderGenerator : public Component {
 public:
  // Both are null until the component has started. Add further file loaders before anything is loaded.
  std::shared_ptr<Halvik::GraphicFilesHelper> GraphicFilesHelper;
  std::shared_ptr<Halvik::FileLoadersProvider> FileLoadersProvider;

 protected:
  void Start() override;

  virtual std::shared_ptr<IFileIdToAssetConverter> GetConverter() = 0;
  // The addresses are read whenever they are needed, and are empty while unknown.
  virtual std::string GetAssetsServerUrl() const = 0;
  virtual std::string GetStatsServerUrl() const = 0;
  virtual std::int64_t GetFilesUpdatedTimestamp() const = 0;
  virtual AssetCacheList CreateCaches() const;
  // The game version that last installed the shipped files.
  virtual std::string StreamingAssetsInstalledVersion() const = 0;
  virtual void SetStreamingAssetsInstalledVersion(const std::string& version) = 0;
  // Whether the other versions of a file are deleted when its download is queued.
  virtual bool CleanOldAssetsWhenDownloading() const = 0;

 private:
  class InstalledSetting;

  void CreateAssetLoader();
};

}  // namespace Halvik
