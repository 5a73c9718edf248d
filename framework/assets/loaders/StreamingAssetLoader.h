#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "engine/scene/Sequence.h"
#include "framework/assets/handles/AssetInfo.h"
#include "framework/assets/loaders/StreamingAssetInfo.h"
#include "framework/assets/loading/IAssetFileLoader.h"
#include "framework/core/device/DevicePerformanceProfile.h"

namespace Halvik {

class AssetBundleUnloadHelper;
class FileLoadersProvider;
class IAssetsVerifier;
class IBackgroundWorker;
class IDispatcher;
class IFileStorage;

// Serves the files that are shipped inside the app package, preferring their installed copies. Create it with
// std::make_shared on the main thread; it is thread-safe afterwards.
class StreamingAssetLoader : public std::enable_shared_from_this<StreamingAssetLoader> {
 public:
  StreamingAssetLoader(const std::shared_ptr<ILogger>& logger, std::shared_ptr<IDispatcher> dispatcher,
                       std::shared_ptr<IBackgroundWorker> backgroundWorker,
                       std::shared_ptr<FileLoadersProvider> fileLoaders, Ref<AssetBundleUnloadHelper> unloadHelper,
                       std::shared_ptr<IFileStorage> fileStorage, std::shared_ptr<IAssetsVerifier> verifier);

  bool HasExactAsset(const AssetInfo& info) const;
  bool HasAsset(const AssetInfo& info, DeviceGraphicsQuality deviceQuality) const;
  bool HasAssetWithDifferentQuality(std::uint64_t id, DeviceGraphicsQuality deviceQuality) const;
  // Prefers the given quality and falls back to the other.
  std::optional<StreamingAssetInfo> GetStreamingAssetInfo(std::uint64_t id, DeviceGraphicsQuality deviceQuality) const;
  // Returns the file's path relative to the package.
  static std::string GetAssetPath(const AssetRequest& request);

  void Load(const std::shared_ptr<AssetRequest>& request);
  void Load(const std::shared_ptr<AssetRequest>& request, AssetFileData data);  // not supported; fails the request

 private:
  Sequence LoadBundle(std::shared_ptr<StreamingAssetLoader> self, std::shared_ptr<AssetRequest> request);
  void LoadBinaryFile(const std::shared_ptr<AssetRequest>& request);

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IDispatcher> _dispatcher;
  const std::shared_ptr<IBackgroundWorker> _backgroundWorker;
  const std::shared_ptr<FileLoadersProvider> _fileLoaders;
  const Ref<AssetBundleUnloadHelper> _unloadHelper;
  const std::shared_ptr<IFileStorage> _fileStorage;
  const std::shared_ptr<IAssetsVerifier> _verifier;
  const std::filesystem::path _package;

  std::set<std::string> _fileNames;
  std::map<std::uint64_t, StreamingAssetInfo> _hdFiles;
  std::map<std::uint64_t, StreamingAssetInfo> _sdFiles;
};

}  // namespace Halvik
