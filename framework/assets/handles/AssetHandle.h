#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Promise.h"
#include "engine/scene/SceneObject.h"
#include "framework/assets/handles/AssetInfo.h"
#include "framework/assets/handles/AssetResource.h"
#include "framework/core/ILogger.h"

namespace Halvik {

class IDispatcher;

// A requested asset, shared by everyone who asked for the same file id. It completes once, with the loaded resource or
// with an empty one, and frees the resource when its last holder releases it. Views hold it through a
// ScopedAssetHandle, which does the counting.
//
// After the release, a picture or a data asset lives on as long as somebody holds its std::shared_ptr. The copy of a
// template is destroyed, unless it was created under or moved to a parent of the caller's.
//
// State, completion and listener registration are thread-safe. Reading the asset, and releasing a handle that holds
// one, are for the main thread only. Stored listeners always run on the main thread, never inside the completing call.
class AssetHandle : public std::enable_shared_from_this<AssetHandle> {
 public:
  using Listener = std::function<void(AssetHandle& handle)>;
  using ListenerId = std::uint32_t;  // 0: not stored

  // Must be owned by a std::shared_ptr. The reference count starts at 1. `logger` may be null.
  AssetHandle(std::shared_ptr<ILogger> logger, AssetInfo info, Ref<SceneObject> parent);
  // Returns a completed handle that holds nothing.
  static std::shared_ptr<AssetHandle> EmptyAssetHandle();

  AssetInfo Info() const;
  std::uint64_t Id() const { return _id; }
  AssetSource Source() const;
  std::int32_t ReferenceCount() const;  // -1 after ForceRelease
  bool IsCompleted() const;
  bool IsLoading() const;  // a file loader is reading the file
  bool IsReleased() const;
  // True after a failed download, which is repeated as long as the handle is held. OnUpdated follows its success.
  bool AwaitsDownload() const;
  // True if the file may still come: it is loading or awaits a download.
  bool IsPending() const;
  // True while the request only fetches the file to disk. Such a handle calls its listeners but never completes.
  bool DownloadOnly() const;

  // --- Reading the asset

  // True if GetAsset<T> would return something.
  template <class T>
  bool HasAsset() const;

  // For SceneObject or a component: returns a pointer into the handle's single copy of the template, created on first
  // use under the loader's hidden holder. The copy is destroyed on release unless it was moved to another parent.
  // For any other T (Sprite, Texture, SpriteAtlas, a data asset): returns a std::shared_ptr to the shared object.
  // The result is null if the asset is not a T.
  template <class T>
  auto GetAsset();
  // As above, but if there is no copy yet, it is created under `parent`, with which it is destroyed.
  template <class T>
  T* GetAsset(SceneObject* parent) {
    return InCopy<T>(GetInstantiatedAsset(parent));
  }

  // Returns every object of the file. Those that are not a T are null. Rejects if there is nothing to return.
  template <class T>
  Promise<std::vector<std::shared_ptr<T>>> GetAllAssets();

  // Returns null once a template has been copied.
  template <class T = IAssetResource>
  std::shared_ptr<T> GetResource() const {
    return std::dynamic_pointer_cast<T>(Resource());
  }

  // --- Listeners: all are dropped on release

  // If the handle has already completed, calls the listener immediately and returns 0.
  ListenerId OnCompleted(Listener listener);
  // Called after a better version has replaced the resource, or after a repeated download has brought the file.
  ListenerId OnUpdated(Listener listener);
  // Called before OnUpdated, with the handle that loaded the better version.
  ListenerId OnCacheUpdate(Listener listener);
  void RemoveListener(ListenerId id);

  // --- Counting

  // Returns false if the handle has been released; request the asset again.
  bool Retain();
  void Release();
  void ForceRelease();

  // --- For the loader, providers and file loaders

  std::string FullPath() const;
  void SetFullPath(std::string path);
  void SetParent(Ref<SceneObject> parent);
  void StartLoading();
  void SetResource(std::shared_ptr<IAssetResource> resource, AssetSource source);
  // Completes the handle with a ready object, which is handed out without being copied.
  void SetInstantiatedAsset(AssetObject asset, AssetSource source);
  // Switches to another file of the same id.
  void ChangeAssetToLoad(const AssetInfo& info);
  // Takes over the resource of a better version and releases `updatedHandle`. Main thread only.
  void UpdateResource(AssetHandle& updatedHandle);

 private:
  friend class AssetRequest;
  friend class AssetLoadingProcess;

  enum class Event { Completed, Updated, CacheUpdate };
  struct Subscription {
    ListenerId Id;
    Event Kind;
    Listener Call;
  };
  // Everything that the handle owns.
  struct Content {
    std::shared_ptr<IAssetResource> Resource;
    AssetObject Instance;
    Ref<SceneObject> Copy;
  };

  template <class T>
  static constexpr bool IsInScene = std::same_as<T, SceneObject> || std::derived_from<T, Component>;
  template <class T>
  static T* InCopy(SceneObject* copy) {
    if constexpr (std::same_as<T, SceneObject>) {
      return copy;
    } else {
      return copy == nullptr ? nullptr : copy->GetComponent<T>();
    }
  }
  template <class T>
  std::shared_ptr<T> FindShared() const {
    const Content content = Held();
    if (auto instance = std::dynamic_pointer_cast<T>(content.Instance)) return instance;
    return content.Resource ? content.Resource->template Get<T>() : nullptr;
  }

  // Adds a holder to an unfinished request. Fails if the handle is released or has finished as download-only.
  bool TryJoin(bool downloadOnly);
  // Ends a download-only request unless a holder now wants the asset itself. NotifyCompleted must follow.
  bool TryFinishDownloadOnly();
  void NotifyCompleted();
  void SetAwaitsDownload(bool awaitsDownload);

  Content Held() const;
  std::shared_ptr<IAssetResource> Resource() const;
  SceneObject* Parent() const;
  SceneObject* CopyOrTemplate() const;
  SceneObject* GetInstantiatedAsset(SceneObject* parent);
  void CloseBundleOfPicture(const Object* asset);
  Promise<AssetObjects> GetAllObjects(AssetObject singleMatch);
  void Complete(Content content, AssetSource source);
  void ReleaseResource(std::unique_lock<std::mutex> lock);
  void Discard(const Content& content) const;
  void DestroyInstantiated(const Ref<SceneObject>& copy) const;
  ListenerId Subscribe(Event kind, Listener&& listener);  // requires the lock
  void Post(Event kind, std::shared_ptr<AssetHandle> argument);
  void Raise(Event kind, AssetHandle& argument);

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IDispatcher> _dispatcher;
  const std::uint64_t _id;

  mutable std::mutex _lock;  // never held during a call to other code
  AssetInfo _info;
  std::string _fullPath;
  Ref<SceneObject> _parent;
  Content _content;
  std::vector<Subscription> _listeners;
  ListenerId _lastListenerId = 0;
  AssetSource _source = AssetSource::Unknown;
  std::int32_t _referenceCount = 1;
  bool _isCompleted = false;
  bool _isLoading = false;
  bool _isReleased = false;
  bool _downloadOnly = false;
  bool _isDownloadFinished = false;
  bool _awaitsDownload = false;
};

template <class T>
bool AssetHandle::HasAsset() const {
  if constexpr (IsInScene<T>) {
    return InCopy<T>(CopyOrTemplate()) != nullptr;
  } else {
    return FindShared<T>() != nullptr;
  }
}

template <class T>
auto AssetHandle::GetAsset() {
  if constexpr (IsInScene<T>) {
    return GetAsset<T>(Parent());
  } else {
    std::shared_ptr<T> asset = FindShared<T>();
    CloseBundleOfPicture(asset.get());
    return asset;
  }
}

template <class T>
Promise<std::vector<std::shared_ptr<T>>> AssetHandle::GetAllAssets() {
  return GetAllObjects(FindShared<T>()).Then([](const AssetObjects& objects) {
    std::vector<std::shared_ptr<T>> assets;
    for (const AssetObject& object : objects) assets.push_back(std::dynamic_pointer_cast<T>(object));
    return assets;
  });
}

}  // namespace Halvik
