#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/base/Promise.h"
#include "engine/scene/Sequence.h"
#include "framework/assets/cache/IAssetCache.h"
#include "framework/assets/catalogue/IFileIdToAssetConverter.h"
#include "framework/assets/handles/ScopedAssetHandle.h"
#include "framework/core/ICustomService.h"

namespace Halvik {

class AssetLoadingProcess;
class AssetsCleaner;
class BundleLoadStatistics;
class GraphicFiles;
class IAssetProvider;
class IStreamingAssetsInstalledSetting;
class ServiceLocator;
class StreamingAssetsInstaller;

// The service that loads pictures, view templates and data assets by file id. Main thread only.
class AssetsLoader : public ICustomService, public Tracked {
 public:
  using Progress = std::function<void(float fraction)>;

  static std::shared_ptr<AssetsLoader> Create(ServiceLocator& serviceLocator,
                                              std::shared_ptr<IAssetProvider> assetProvider,
                                              std::shared_ptr<IFileIdToAssetConverter> converter,
                                              AssetCacheList assetCaches, const std::shared_ptr<ILogger>& logger,
                                              std::shared_ptr<IStreamingAssetsInstalledSetting> installedSetting,
                                              std::function<std::string()> serverUrl);
  ~AssetsLoader() override;

  // --- Loading

  // The result is never empty. For an unknown file it is already completed and holds no asset.
  ScopedAssetHandle LoadAssetAsync(std::uint64_t fileId);
  ScopedAssetHandle LoadAssetAsync(std::string_view shortName);
  ScopedAssetHandle LoadAssetAsync(const AssetInfo& info);
  // Returns an empty holder, without a warning, if the catalogue lacks the id.
  ScopedAssetHandle TryLoadAssetAsync(std::uint64_t fileId);
  // Returns an empty holder only if there is no converter.
  ScopedAssetHandle TryLoadAssetAsync(std::string_view shortName);

  bool HasAsset(std::uint64_t fileId) const;
  bool IsDownloaded(std::uint64_t fileId) const;
  std::optional<AssetInfo> GetAssetInfo(std::uint64_t fileId) const;

  // --- Fetching files to disk without loading them

  // Returns true if a download started; `onCompleted` is then called when it succeeds or fails. For a file that is
  // already on the device it is called immediately, and for an unknown id never.
  bool PreDownload(std::uint64_t fileId, std::function<void()> onCompleted);
  bool PreDownload(std::string_view shortName, std::function<void()> onCompleted);
  // Fetches all files of the download types "in" and "pre". Resolves even if some fail.
  Promise<> PreDownloadAll(const GraphicFiles& files, Progress progress = {});
  // Fetches the files one at a time. Stops the previous background download, whose promise is rejected.
  Promise<> DownloadInBackground(const std::vector<std::uint64_t>& ids, Progress progress = {});
  void StopBackgroundDownload();

  // --- State and maintenance

  // Copies the shipped files to the data folder, once per game version.
  Sequence Install(Progress progress = {});

  bool IsLoading() const;                // requests are queued or in progress
  std::int32_t LoadingCount() const;     // the number of queued requests
  bool IsCurrentlyLoadingAsset() const;  // requests are in progress, other than for files that are only fetched
  bool AllAssetsAreReleased() const;
  std::vector<std::shared_ptr<AssetHandle>> GetAllHandles() const;
  std::vector<std::uint64_t> GraphicsRequestedInCurrentSession() const;

  void CleanReleased();
  void CleanAll();
  // Destroys the hidden copies and forgets all handles without releasing them.
  void RemoveAllCurrentHandles();
  // Releases every handle, whatever its count.
  void ShutDown();

  void PauseLoading();
  void ResumeLoading();
  // The provider cannot be replaced in a running game; this only logs a warning.
  void UpdateAssetsProvider(const std::shared_ptr<IAssetProvider>& provider);

  const std::shared_ptr<IAssetProvider> AssetProvider;
  const AssetCacheList AssetCaches;
  const std::shared_ptr<AssetLoadingProcess> LoadingProcess;
  const std::shared_ptr<AssetsCleaner> Cleaner;
  const std::shared_ptr<BundleLoadStatistics> Stats;

 private:
  struct Arguments;

  explicit AssetsLoader(Arguments arguments);

  bool CheckConverter() const;  // logs an error if there is none
  void CheckInstallation() const;
  // The caller owns one count of the result.
  std::shared_ptr<AssetHandle> Load(const AssetInfo& info, bool downloadOnly);
  std::shared_ptr<AssetHandle> LoadFromCache(const AssetInfo& info) const;
  void Track(const std::shared_ptr<AssetHandle>& handle);
  void UpdateCaches(AssetHandle& updatedHandle) const;
  bool PreDownloadFile(const std::optional<AssetInfo>& info, std::function<void()> onCompleted);
  std::vector<std::uint64_t> NotYetDownloaded(const std::vector<std::uint64_t>& ids) const;
  Sequence DownloadOneByOne(std::vector<std::uint64_t> ids, Promise<> done, Progress progress);

  const std::shared_ptr<IFileIdToAssetConverter> _converter;
  const std::shared_ptr<ILogger> _logger;
  const std::int32_t _backgroundDownloadSleepMS;
  const Ref<SceneObject> _holder;  // the inactive parent of all template copies
  const std::shared_ptr<IStreamingAssetsInstalledSetting> _installedSetting;
  const std::unique_ptr<StreamingAssetsInstaller> _installer;

  std::unordered_map<std::uint64_t, std::shared_ptr<AssetHandle>> _handles;
  std::unordered_set<std::uint64_t> _requestedIds;
  std::optional<Promise<>> _backgroundDownload;
  SequenceHandle _backgroundSequence;
};

}  // namespace Halvik
