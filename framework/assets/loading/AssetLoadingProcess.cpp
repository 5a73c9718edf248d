/*
 * Feeds queued requests to the provider from one background loop and keeps track of those in
 * progress. AddAssetRequest joins or queues a request and wakes the loop, TakeNext picks one that
 * may start, and Load attaches the callbacks that lead to OnEnded, which frees the place and wakes
 * the loop again. `_lock` guards the queue, the maps, the counter and the pause flag. It is not
 * held during the provider's Load, because the callbacks take it themselves and the mutex is not
 * recursive.
 */
#include "framework/assets/loading/AssetLoadingProcess.h"

#include "framework/core/threads/IBackgroundWorker.h"

namespace Halvik {

AssetLoadingProcess::AssetLoadingProcess(std::shared_ptr<IAssetProvider> provider, AssetCacheList caches,
                                         std::uint32_t maxInProgress)
    : _provider(std::move(provider)), _caches(std::move(caches)), _maxInProgress(std::max(maxInProgress, 1u)) {}

std::shared_ptr<AssetLoadingProcess> AssetLoadingProcess::Start(IBackgroundWorker& backgroundWorker,
                                                                std::shared_ptr<IAssetProvider> provider,
                                                                AssetCacheList caches, const AssetsConfig* settings) {
  const std::uint32_t maximum =
      settings != nullptr ? settings->MaxConcurrentAssetsLoading : AssetsConfig().MaxConcurrentAssetsLoading;
  const std::shared_ptr<AssetLoadingProcess> process(
      new AssetLoadingProcess(std::move(provider), std::move(caches), maximum));
  // The new thread may reach TakeNext at once. Holding the lock makes it wait there until `_run`
  // is stored.
  std::scoped_lock guard(process->_lock);
  process->_run = backgroundWorker.TryExecuteOnBackgroundThread(
      [process](IDispatcher&, IThreadRun& run) { process->CheckAssetsToLoad(run); },
      "AssetLoadingProcess.CheckAssetsToLoad");
  return process;
}

void AssetLoadingProcess::Stop() {
  std::scoped_lock guard(_lock);
  if (_run) _run->Shutdown();
}

std::shared_ptr<AssetHandle> AssetLoadingProcess::AddAssetRequest(const AssetInfo& info, Ref<SceneObject> assetParent,
                                                                  bool downloadOnly) {
  if (info.ID == 0) return AssetHandle::EmptyAssetHandle();
  std::scoped_lock guard(_lock);
  const auto found = _newest.find(info.ID);
  // If the join is refused, a new request takes over the entry in `_newest` while the older one
  // may still be in progress.
  if (found != _newest.end() && found->second->Handle->TryJoin(downloadOnly)) return found->second->Handle;

  const auto request = _provider->Enqueue(info, _queue, std::move(assetParent), downloadOnly);
  if (!request) return AssetHandle::EmptyAssetHandle();
  _newest[info.ID] = request;
  GetNextAsset();
  return request->Handle;
}

bool AssetLoadingProcess::IsLoading() const {
  std::scoped_lock guard(_lock);
  return !_inProgress.empty() || _queue.Count() > 0;
}

bool AssetLoadingProcess::IsCurrentlyLoadingAsset() const {
  std::scoped_lock guard(_lock);
  return std::ranges::any_of(_inProgress, [](const auto& entry) { return !entry.second->DownloadOnly(); });
}

void AssetLoadingProcess::Pause() {
  std::scoped_lock guard(_lock);
  _isPaused = true;
}

void AssetLoadingProcess::Resume() {
  std::scoped_lock guard(_lock);
  _isPaused = false;
  // The loop may have gone to sleep because TakeNext returns null during a pause, so it has to be
  // woken.
  GetNextAsset();
}

void AssetLoadingProcess::GetNextAsset() const {
  if (_run && !_isPaused) _run->Resume();
}

void AssetLoadingProcess::CheckAssetsToLoad(IThreadRun& run) {
  while (!run.IsShutdown()) {
    if (const auto request = TakeNext()) {
      Load(request);
    } else {
      run.Wait("waiting for asset requests");
    }
  }
}

// Returns null if no request may start now.
std::shared_ptr<AssetRequest> AssetLoadingProcess::TakeNext() {
  std::scoped_lock guard(_lock);
  if (_isPaused) return nullptr;
  const auto mayStart = [this](const std::shared_ptr<AssetRequest>& request) {
    // With a limit of 4 and 6 requests in progress, 2 of them local, there are 4 downloads.
    // Another download must wait, but a local file may start. The subtraction cannot wrap, because
    // local requests are counted in `_inProgress` too.
    return (request->IsCachedLocally ? _localInProgress : _inProgress.size() - _localInProgress) < _maxInProgress;
  };
  while (const auto request = _queue.TryDequeueIf(mayStart).value_or(nullptr)) {
    if (!request->Handle->IsReleased()) {
      _inProgress.emplace(request.get(), request->Handle);
      if (request->IsCachedLocally) ++_localInProgress;
      return request;
    }
    // The request was released while it was queued, so it is dropped without reaching the provider
    // and the next one is tried.
    Forget(request->Handle->Id(), request.get());
  }
  return nullptr;
}

void AssetLoadingProcess::Load(const std::shared_ptr<AssetRequest>& request) {
  // The callbacks hold only a raw pointer, because a shared one would make the request own itself.
  // It serves as the key in `_inProgress`.
  const AssetRequest* key = request.get();
  request->OnCompleted([weak = weak_from_this(), key](const AssetInfo& info, const IAssetResource& resource) {
    const auto process = weak.lock();
    if (!process) return;
    // The caches come first, so that they have been offered the asset before the id leaves
    // `_newest` and can be requested afresh.
    process->AddToCaches(info.ID, resource);
    process->OnEnded(info.ID, key);
  });
  request->OnPreloadCompleted([weak = weak_from_this(), key](const AssetInfo& info) {
    if (const auto process = weak.lock()) process->OnEnded(info.ID, key);
  });

  try {
    // The callbacks are attached before this call, as the request may end while it is still
    // running.
    if (_provider->Load(request)) return;
  } catch (...) {
    LoggerFor("ASSETS")->Exception(std::current_exception(), {request->ToString()});
  }
  // A refused request must still end, or its holders would wait forever.
  if (!request->Loaded()) request->Fail();
  // A callback may already have done this. A second call is harmless to the counter, because the
  // erase then finds nothing.
  OnEnded(request->Handle->Id(), key);
}

void AssetLoadingProcess::AddToCaches(std::uint64_t id, const IAssetResource& resource) const {
  const AssetObject asset = resource.Get();
  for (const auto& cache : _caches) {
    // The first cache that accepts the asset ends the search, so the order of the caches matters.
    if (cache->AddToCache(id, asset)) return;
  }
}

void AssetLoadingProcess::OnEnded(std::uint64_t id, const AssetRequest* request) {
  std::scoped_lock guard(_lock);
  const bool wasInProgress = _inProgress.erase(request) > 0;
  // The flag is read before Forget, which may drop a reference that keeps the request alive.
  if (wasInProgress && request->IsCachedLocally) --_localInProgress;
  Forget(id, request);
  GetNextAsset();
}

// A released request may end after a newer one for the same id was made; the newer one must stay.
void AssetLoadingProcess::Forget(std::uint64_t id, const AssetRequest* request) {
  const auto found = _newest.find(id);
  if (found != _newest.end() && found->second.get() == request) _newest.erase(found);
}

}  // namespace Halvik
