#include "framework/assets/loading/AssetRequest.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/Services.h"

namespace Halvik {

AssetRequest::AssetRequest(std::shared_ptr<ILogger> logger, const Halvik::AssetInfo& info, bool isCachedLocally,
                           Ref<SceneObject> assetParent, BeforeBundleLoad executeBeforeBundleLoad, bool downloadOnly)
    : IsCachedLocally(isCachedLocally),
      Handle(std::make_shared<AssetHandle>(std::move(logger), info, std::move(assetParent))),
      _beforeBundleLoad(std::move(executeBeforeBundleLoad)) {
  Handle->_downloadOnly = downloadOnly;
}

bool AssetRequest::Loaded() const {
  std::scoped_lock guard(_lock);
  return _loaded;
}

std::string AssetRequest::ToString() const {
  return Format("{0}\n{1}:{2}\n{3}:{4}\n{5}:{6}", FullTypeName(typeid(*this)), "AssetInfo", AssetInfo().ToString(),
                "IsCachedLocally", IsCachedLocally, "Priority", Priority.load());
}

void AssetRequest::Complete(std::shared_ptr<IAssetResource> resource) {
  std::unique_lock guard(_lock);
  if (_loaded) {
    LogAlreadyLoaded("cannot complete asset request, already loaded");
    return;
  }
  Finish(std::move(guard), resource ? std::move(resource) : EmptyResource::Instance());
}

bool AssetRequest::DownloadComplete() {
  std::unique_lock guard(_lock);
  if (_loaded) {
    LogAlreadyLoaded("cannot complete asset request download, already loaded");
    return true;
  }
  if (!Handle->TryFinishDownloadOnly()) return false;
  Finish(std::move(guard), nullptr);
  return true;
}

void AssetRequest::Fail() {
  Fail(false);
}
void AssetRequest::FailDownload() {
  Fail(true);
}

void AssetRequest::Fail(bool isRepeated) {
  std::unique_lock guard(_lock);
  if (_loaded) {
    LogAlreadyLoaded("cannot fail asset request, already loaded");
    return;
  }
  if (Handle->TryFinishDownloadOnly()) {
    Finish(std::move(guard), nullptr);
    return;
  }
  Handle->SetAwaitsDownload(isRepeated);
  Finish(std::move(guard), EmptyResource::Instance());
}

// A null resource ends a download-only request.
void AssetRequest::Finish(std::unique_lock<std::mutex> lock, std::shared_ptr<IAssetResource> resource) {
  _loaded = true;
  const Listeners listeners = std::exchange(_listeners, {});
  lock.unlock();

  const Halvik::AssetInfo info = AssetInfo();
  if (resource) {
    for (const auto& listener : listeners.Completed) listener(info, *resource);
    Handle->SetResource(std::move(resource), Source);
  } else {
    for (const auto& listener : listeners.PreloadCompleted) listener(info);
    Handle->NotifyCompleted();
  }
}

void AssetRequest::LogAlreadyLoaded(std::string_view text) const {
  Services::Log()->Info(Format("{0}\n{1}", text, AssetInfo().ToString()));
}

Sequence AssetRequest::WaitBeforeBundleLoad() const {
  if (_beforeBundleLoad) co_await _beforeBundleLoad();
}

bool AssetRequest::OnCompleted(std::function<void(const Halvik::AssetInfo&, const IAssetResource&)> listener) {
  std::scoped_lock guard(_lock);
  if (!_loaded) _listeners.Completed.push_back(std::move(listener));
  return !_loaded;
}

bool AssetRequest::OnPreloadCompleted(std::function<void(const Halvik::AssetInfo&)> listener) {
  std::scoped_lock guard(_lock);
  if (!_loaded) _listeners.PreloadCompleted.push_back(std::move(listener));
  return !_loaded;
}

}  // namespace Halvik
