#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/assets/handles/AssetHandle.h"

namespace Halvik {

// One file on its way through the provider and a file loader. It ends with exactly one of Complete, DownloadComplete
// and Fail; later outcomes are logged and ignored. Thread-safe, but a loaded resource must be passed on the main
// thread.
class AssetRequest {
 public:
  // Returns the sequence to run before the file's bundle is opened.
  using BeforeBundleLoad = std::function<Sequence()>;

  AssetRequest(std::shared_ptr<ILogger> logger, const Halvik::AssetInfo& info, bool isCachedLocally,
               Ref<SceneObject> assetParent, BeforeBundleLoad executeBeforeBundleLoad = {}, bool downloadOnly = false);

  const bool IsCachedLocally;  // the file is available without a download
  const std::shared_ptr<AssetHandle> Handle;
  std::atomic<std::int32_t> Priority = 0;                  // downloads with a greater value wait
  std::atomic<AssetSource> Source = AssetSource::Unknown;  // becomes the handle's source

  Halvik::AssetInfo AssetInfo() const { return Handle->Info(); }
  bool Loaded() const;
  std::string ToString() const;

  void Complete(std::shared_ptr<IAssetResource> resource);
  // Call once the file is on the device: `if (request->DownloadComplete()) return;`. Ends a download-only request and
  // returns true. Returns false if the asset itself is wanted, in which case the caller goes on to load it. Use this
  // instead of testing Handle->DownloadOnly(), which another thread may clear at any moment.
  [[nodiscard]] bool DownloadComplete();
  void Fail();
  // As Fail, for a file that could not be downloaded. The provider repeats the download while the handle is held.
  void FailDownload();

  Sequence WaitBeforeBundleLoad() const;

  // Listeners run on the thread that ends the request, before the handle completes. They return false, without storing
  // the listener, if the request has already ended.
  bool OnCompleted(std::function<void(const Halvik::AssetInfo& info, const IAssetResource& resource)> listener);
  bool OnPreloadCompleted(std::function<void(const Halvik::AssetInfo& info)> listener);

 private:
  struct Listeners {
    std::vector<std::function<void(const Halvik::AssetInfo&, const IAssetResource&)>> Completed;
    std::vector<std::function<void(const Halvik::AssetInfo&)>> PreloadCompleted;
  };

  void Fail(bool isRepeated);
  void Finish(std::unique_lock<std::mutex> lock, std::shared_ptr<IAssetResource> resource);
  void LogAlreadyLoaded(std::string_view text) const;

  const BeforeBundleLoad _beforeBundleLoad;
  mutable std::mutex _lock;
  Listeners _listeners;
  bool _loaded = false;
};

}  // namespace Halvik
