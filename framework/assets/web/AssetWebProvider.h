#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "framework/assets/loading/IAssetProvider.h"
#include "framework/core/IEventListener.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {

class AssetBundleUnloadHelper;
class FileLoadersProvider;
class IApplicationController;
class IAssetsVerifier;
class IBackgroundWorker;
class IFileStorage;
class StreamingAssetLoader;
struct NetworkStatusEvent;

// Serves a file from the data folder, else from the app package, else by downloading it into the data folder. Downloads
// are started and finished on the main thread, which never waits for them. A download that fails is repeated, at
// growing intervals and when the game has connected again, until it succeeds or nobody holds the file any more. Create
// it there, with std::make_shared.
class AssetWebProvider : public IAssetProvider,
                         public IEventListener<NetworkStatusEvent>,
                         public Tracked,
                         public std::enable_shared_from_this<AssetWebProvider> {
 public:
  static constexpr std::int32_t DEFAULT_TIMEOUT_SECONDS = 60;

  struct Setup {
    std::shared_ptr<const AssetsConfig> Settings;  // may be null
    std::shared_ptr<IFileStorage> FileStorage;
    std::shared_ptr<IBackgroundWorker> BackgroundWorker;
    std::shared_ptr<ILogger> Logger;
    IApplicationController* ApplicationController = nullptr;
    Ref<AssetBundleUnloadHelper> UnloadHelper;
    std::function<void(const std::string& reason)> ReloadGame;  // optional; called after a failed download
    std::shared_ptr<IAssetsVerifier> Verifier;
    std::shared_ptr<FileLoadersProvider> FileLoaders;
    std::function<std::string()> CdnAddress;  // called on the main thread; returns an empty string if unknown
  };

  explicit AssetWebProvider(Setup setup);

  bool Load(const std::shared_ptr<AssetRequest>& request) override;
  std::shared_ptr<AssetRequest> Enqueue(const AssetInfo& assetInfo, AssetRequestQueue& queue,
                                        Ref<SceneObject> assetParent, bool downloadOnly) override;
  bool IsCachedLocally(const AssetInfo& assetInfo) const override;
  bool IsDiskFull() const override;
  AssetProviderType ProviderType() const override { return AssetProviderType::Remote; }

  // Main thread only.
  std::optional<AssetsConfig::WebRequestApiType> ForcedApiType() const override { return _forcedApiType; }
  void SetForcedApiType(std::optional<AssetsConfig::WebRequestApiType> type) override { _forcedApiType = type; }

  std::int32_t DelayMilliseconds() const override;
  void SetDelayMilliseconds(std::int32_t milliseconds) override;

  void OnEvent(NetworkStatusEvent& event) override;

  // Raised when a request is queued for a file that is not on the device.
  IWeakObservable<const AssetInfo>& OnAssetDownloading() { return _onAssetDownloading; }

 private:
  using Request = std::shared_ptr<AssetRequest>;
  // A file that is downloaded again after a pause.
  struct FailedFile {
    std::shared_ptr<AssetHandle> Handle;
    AssetInfo Info;
    float PauseSeconds;
  };

  bool ChooseSource(const Request& request);
  bool IsInDataFolder(const AssetInfo& info) const;
  bool HasCorrectSize(const AssetInfo& info) const;
  bool LoadLocalFile(const Request& request);
  bool LoadShippedFile(const Request& request);
  void DownloadBetterQuality(const std::shared_ptr<AssetHandle>& handle, const AssetInfo& info);
  void DownloadAfterPause(FailedFile file);
  void DownloadAgain(const std::shared_ptr<FailedFile>& file);

  void QueueDownload(const Request& request);
  bool WaitForRunningDownload(const Request& request);
  void ExecuteRequests();
  void StartDownload(const Request& request);
  void OnDownloadError(const Request& request, const std::string& url, const std::exception_ptr& error);
  std::vector<Request> EndDownload(const Request& request);
  void OnQuit();

  const AssetsConfig _settings;
  const std::shared_ptr<IFileStorage> _fileStorage;
  const std::shared_ptr<IDispatcher> _dispatcher;
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<FileLoadersProvider> _fileLoaders;
  const std::shared_ptr<StreamingAssetLoader> _shippedFiles;
  const std::function<void(const std::string&)> _reloadGame;
  const std::function<std::string()> _cdnAddress;

  WeakEvent<const AssetInfo> _onAssetDownloading;
  std::optional<AssetsConfig::WebRequestApiType> _forcedApiType;
  AssetRequestQueue _downloadQueue;
  std::vector<std::shared_ptr<FailedFile>> _failedFiles;  // main thread only
  bool _isDisconnected = false;
  std::int64_t _tooLittleSpace = -1;  // in bytes, when a download could not be saved

  std::mutex _lock;
  // By file id: the running downloads, each with the other requests that wait for its end.
  std::map<std::uint64_t, std::vector<Request>> _inProgress;
};

}  // namespace Halvik
