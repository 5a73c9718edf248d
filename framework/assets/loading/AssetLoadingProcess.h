#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <unordered_map>

#include "framework/assets/cache/IAssetCache.h"
#include "framework/assets/loading/IAssetProvider.h"

namespace Halvik {

class IBackgroundWorker;
class IThreadRun;

// Hands queued requests to the provider on a background thread and offers the results to the memory caches. Files on
// the device and downloads have a limit each, so that the former never wait for the latter. Thread-safe.
class AssetLoadingProcess : public std::enable_shared_from_this<AssetLoadingProcess> {
 public:
  // Starts the thread, which keeps the process alive until Stop or the end of the application. `settings` may be null.
  static std::shared_ptr<AssetLoadingProcess> Start(IBackgroundWorker& backgroundWorker,
                                                    std::shared_ptr<IAssetProvider> provider, AssetCacheList caches,
                                                    const AssetsConfig* settings);
  void Stop();

  // Joins the unfinished request for the same id or queues a new one. The caller owns one count of the handle.
  std::shared_ptr<AssetHandle> AddAssetRequest(const AssetInfo& info, Ref<SceneObject> assetParent, bool downloadOnly);
  bool IsCachedLocally(const AssetInfo& info) const { return _provider->IsCachedLocally(info); }

  bool IsLoading() const;  // requests are queued or in progress
  std::int32_t LoadingCount() const { return _queue.Count(); }
  bool IsCurrentlyLoadingAsset() const;  // except files that are only fetched to disk

  // Requests in progress go on during a pause.
  void Pause();
  void Resume();

 private:
  AssetLoadingProcess(std::shared_ptr<IAssetProvider> provider, AssetCacheList caches, std::uint32_t maxInProgress);

  void CheckAssetsToLoad(IThreadRun& run);
  std::shared_ptr<AssetRequest> TakeNext();
  void Load(const std::shared_ptr<AssetRequest>& request);
  void AddToCaches(std::uint64_t id, const IAssetResource& resource) const;
  void OnEnded(std::uint64_t id, const AssetRequest* request);
  // These two require the lock.
  void Forget(std::uint64_t id, const AssetRequest* request);
  void GetNextAsset() const;

  const std::shared_ptr<IAssetProvider> _provider;
  const AssetCacheList _caches;
  const std::uint32_t _maxInProgress;

  mutable std::mutex _lock;
  std::shared_ptr<IThreadRun> _run;
  AssetRequestQueue _queue;
  std::unordered_map<std::uint64_t, std::shared_ptr<AssetRequest>> _newest;  // queued or in progress, by file id
  std::unordered_map<const AssetRequest*, std::shared_ptr<AssetHandle>> _inProgress;
  std::size_t _localInProgress = 0;  // the requests in progress that need no download
  bool _isPaused = false;
};

}  // namespace Halvik
