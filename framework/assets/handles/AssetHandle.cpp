/*
 * Keeps the state of one asset request behind a mutex and hands the asset out. A loader completes
 * the handle through SetResource or SetInstantiatedAsset; Complete stores the content and posts an
 * event, and Raise later calls the stored listeners on the main thread. Readers work on a snapshot
 * of the content, and the first read of a template replaces the resource by a copy. The last
 * Release, or ForceRelease, empties the handle for good. Resources are freed and listeners called
 * only after unlocking, because such calls may come back to this handle.
 */
#include "framework/assets/handles/AssetHandle.h"

#include "engine/base/Format.h"
#include "engine/draw/SpriteAtlas.h"
#include "framework/assets/bundles/AssetBundleWrapper.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/ResourceManager.h"

namespace Halvik {

// _id is read before info is moved into _info, which relies on the order of the member
// declarations. Without services there is no dispatcher, and Post then drops each event.
AssetHandle::AssetHandle(std::shared_ptr<ILogger> logger, AssetInfo info, Ref<SceneObject> parent)
    : _logger(std::move(logger)),
      _dispatcher(Services::Initialized() ? Services::Core()->Dispatcher : nullptr),
      _id(info.ID),
      _info(std::move(info)),
      _parent(std::move(parent)) {}

std::shared_ptr<AssetHandle> AssetHandle::EmptyAssetHandle() {
  auto handle = std::make_shared<AssetHandle>(nullptr, AssetInfo(), nullptr);
  handle->_isCompleted = true;
  return handle;
}

// --- State

AssetInfo AssetHandle::Info() const {
  std::scoped_lock guard(_lock);
  return _info;
}

AssetSource AssetHandle::Source() const {
  std::scoped_lock guard(_lock);
  return _source;
}

std::int32_t AssetHandle::ReferenceCount() const {
  std::scoped_lock guard(_lock);
  return _referenceCount;
}

bool AssetHandle::IsCompleted() const {
  std::scoped_lock guard(_lock);
  return _isCompleted;
}

bool AssetHandle::IsLoading() const {
  std::scoped_lock guard(_lock);
  return _isLoading;
}

bool AssetHandle::IsReleased() const {
  std::scoped_lock guard(_lock);
  return _isReleased;
}

bool AssetHandle::AwaitsDownload() const {
  std::scoped_lock guard(_lock);
  return _awaitsDownload;
}

bool AssetHandle::IsPending() const {
  std::scoped_lock guard(_lock);
  return !_isReleased && (!_isCompleted || _awaitsDownload);
}

void AssetHandle::SetAwaitsDownload(bool awaitsDownload) {
  std::scoped_lock guard(_lock);
  _awaitsDownload = awaitsDownload;
}

bool AssetHandle::DownloadOnly() const {
  std::scoped_lock guard(_lock);
  return _downloadOnly;
}

std::string AssetHandle::FullPath() const {
  std::scoped_lock guard(_lock);
  return _fullPath;
}

void AssetHandle::SetFullPath(std::string path) {
  std::scoped_lock guard(_lock);
  _fullPath = std::move(path);
}

SceneObject* AssetHandle::Parent() const {
  std::scoped_lock guard(_lock);
  return _parent.Get();
}

void AssetHandle::SetParent(Ref<SceneObject> parent) {
  std::scoped_lock guard(_lock);
  _parent = std::move(parent);
}

void AssetHandle::StartLoading() {
  std::scoped_lock guard(_lock);
  _isLoading = true;
}

void AssetHandle::ChangeAssetToLoad(const AssetInfo& info) {
  // Info takes the lock itself, and the mutex is not recursive, so the text is made before the
  // lock is taken below.
  const std::string from = Info().ToString();
  if (info.ID != _id) {
    if (_logger) _logger->Error(Format("cannot change asset to load from:\n{0}\nto\n{1}", from, info.ToString()));
    return;
  }
  if (_logger) _logger->Info(Format("changing asset to load\nfrom:{0}\nto:{1}", from, info.ToString()));
  std::scoped_lock guard(_lock);
  _info = info;
}

// --- Reading the asset

AssetHandle::Content AssetHandle::Held() const {
  // The copy shares ownership, so callers can work with the resource after the lock is gone.
  std::scoped_lock guard(_lock);
  return _content;
}

std::shared_ptr<IAssetResource> AssetHandle::Resource() const {
  std::scoped_lock guard(_lock);
  return _content.Resource;
}

SceneObject* AssetHandle::CopyOrTemplate() const {
  const Content content = Held();
  if (content.Copy || !content.Resource) return content.Copy.Get();
  return content.Resource->Get<SceneObject>().get();
}

// Later calls return the same copy, whatever parent they pass. Since the resource is dropped with
// the first copy, no second one is made, even if the first has been destroyed.
SceneObject* AssetHandle::GetInstantiatedAsset(SceneObject* parent) {
  const Content content = Held();
  if (content.Copy || !content.Resource) return content.Copy.Get();
  const auto source = content.Resource->Get<SceneObject>();
  if (!source) return nullptr;

  if (_logger) _logger->Debug(Format("instantiating asset: {0}", Info().ToString()));
  SceneObject& copy = ResourceManager::Instantiate(*source, parent, false);
  copy.SetName(source->Name());
  {
    std::scoped_lock guard(_lock);
    // Replacing the whole content also drops the resource, so the handle's own release will not
    // release it a second time.
    _content = {.Copy = &copy};
  }
  content.Resource->Release();
  return &copy;
}

// Pictures are immutable, so they are shared instead of copied. As with a copy, their bundle is no longer needed.
void AssetHandle::CloseBundleOfPicture(const Object* asset) {
  const bool isPicture = dynamic_cast<const Sprite*>(asset) != nullptr ||
                         dynamic_cast<const Texture*>(asset) != nullptr ||
                         dynamic_cast<const SpriteAtlas*>(asset) != nullptr;
  if (!isPicture) return;
  // The resource stays in the content and is released again by later reads and by Discard, so its
  // Release must bear repeated calls.
  if (const auto resource = Resource()) resource->Release();
}

Promise<AssetObjects> AssetHandle::GetAllObjects(AssetObject singleMatch) {
  const auto resource = Resource();
  if (!resource) return Promise<AssetObjects>::Rejected("null resource");
  if (const auto bundle = resource->AssetBundle()) return bundle->LoadAllAssetsAsync<Object>();
  AssetObjects objects = singleMatch ? AssetObjects{std::move(singleMatch)} : resource->GetArray();
  if (objects.empty()) return Promise<AssetObjects>::Rejected("null or empty assets in resource");
  return Promise<AssetObjects>::Resolved(std::move(objects));
}

// --- Completion

void AssetHandle::SetResource(std::shared_ptr<IAssetResource> resource, AssetSource source) {
  Complete({.Resource = std::move(resource)}, source);
}

void AssetHandle::SetInstantiatedAsset(AssetObject asset, AssetSource source) {
  auto* sceneObject = dynamic_cast<SceneObject*>(asset.get());
  // A scene object is stored as the copy too, so reads return it as it is and the release treats
  // it like a copy.
  Complete({.Instance = std::move(asset), .Copy = sceneObject}, source);
}

void AssetHandle::Complete(Content content, AssetSource source) {
  std::unique_lock guard(_lock);
  _source = source;
  _isLoading = false;
  const bool wasCompleted = std::exchange(_isCompleted, true);
  const bool isReleased = _isReleased;
  if (!wasCompleted && !isReleased) _content = content;
  guard.unlock();

  if (wasCompleted) {
    if (_logger) _logger->Error(Format("cannot set resource more than once: {0}", Info().ToString()));
  } else if (isReleased) {
    if (_logger) _logger->Info(Format("asset already released, releasing resource: {0}", Info().ToString()));
    // The handle was released before the load ended; the late resource is freed here, as no later
    // release would reach it.
    if (content.Resource) content.Resource->Release();
  } else {
    NotifyCompleted();
  }
}

void AssetHandle::NotifyCompleted() {
  const AssetInfo info = Info();
  if (info.ID == 0 && info.FileName.empty()) return;
  if (_logger) _logger->Info(Format("asset handle resource set: {0}", info.ToString()));
  Post(Event::Completed, shared_from_this());
}

bool AssetHandle::TryJoin(bool downloadOnly) {
  std::scoped_lock guard(_lock);
  if (_isReleased || _isDownloadFinished) return false;
  ++_referenceCount;
  // Stays true only while each holder wants just the file: one request for the asset itself clears
  // it for good.
  _downloadOnly = _downloadOnly && downloadOnly;
  return true;
}

bool AssetHandle::TryFinishDownloadOnly() {
  // Test and flag share the lock with TryJoin: a holder who wants the asset either clears
  // _downloadOnly before this point or is turned away by _isDownloadFinished and has to make a new
  // request.
  std::scoped_lock guard(_lock);
  if (!_downloadOnly) return false;
  _isDownloadFinished = true;
  _isLoading = false;
  return true;
}

void AssetHandle::UpdateResource(AssetHandle& updatedHandle) {
  const std::string updatedInfo = updatedHandle.Info().ToString();
  if (_logger) {
    _logger->Info(
        Format("asset updated (released: {0})\ncurrent:{1}\nnew:{2}", IsReleased(), Info().ToString(), updatedInfo));
  }
  Content next = updatedHandle.Held();
  // If the better version failed to load, the current one stays, here and in the caches.
  if (IsReleased() || next.Resource == EmptyResource::Instance()) {
    updatedHandle.Release();
    return;
  }
  Post(Event::CacheUpdate, updatedHandle.shared_from_this());
  const auto bundle = next.Resource ? next.Resource->AssetBundle() : nullptr;
  if (bundle && !bundle->IsValid()) {
    if (_logger) _logger->Info(Format("not updating asset, bundle is not valid\n{0}", updatedInfo));
    return;
  }

  Content previous;
  {
    // Both locks are taken together, which scoped_lock does without deadlock. Emptying the other
    // handle keeps its Release below from freeing the resource that now belongs here.
    std::scoped_lock guard(_lock, updatedHandle._lock);
    previous = std::exchange(_content, std::move(next));
    _awaitsDownload = false;
    updatedHandle._content = {};
  }
  Discard(previous);
  updatedHandle.Release();
  Post(Event::Updated, shared_from_this());
}

// --- Counting

bool AssetHandle::Retain() {
  std::scoped_lock guard(_lock);
  if (_isReleased) return false;
  ++_referenceCount;
  return true;
}

void AssetHandle::Release() {
  std::unique_lock guard(_lock);
  // The lock goes along, so nobody can join between the count reaching zero and the handle being
  // marked released. With two holders, the first Release leaves 1 and the second frees the
  // content.
  if (!_isReleased && --_referenceCount < 1) ReleaseResource(std::move(guard));
}

void AssetHandle::ForceRelease() {
  std::unique_lock guard(_lock);
  if (_isReleased) return;
  _referenceCount = -1;
  ReleaseResource(std::move(guard));
}

void AssetHandle::ReleaseResource(std::unique_lock<std::mutex> lock) {
  _isReleased = true;
  // Moved to locals so that they are destroyed after the unlock; a listener's captures may call
  // back into this handle.
  const std::vector<Subscription> listeners = std::exchange(_listeners, {});
  const Content content = std::exchange(_content, {});
  lock.unlock();
  Discard(content);
}

void AssetHandle::Discard(const Content& content) const {
  if (content.Resource) content.Resource->Release();
  DestroyInstantiated(content.Copy);
}

void AssetHandle::DestroyInstantiated(const Ref<SceneObject>& copy) const {
  // A copy that the caller moved away or created under another parent fails the last test and
  // survives. Parent takes the lock, so this must run without it.
  if (copy && !copy->IsDestroyed() && copy->Parent() == Parent()) ResourceManager::Destroy(*copy);
}

// --- Listeners

AssetHandle::ListenerId AssetHandle::OnCompleted(Listener listener) {
  if (!listener) return 0;
  std::unique_lock guard(_lock);
  // Test and registration share the lock, so a completion cannot slip in between and miss the
  // listener.
  if (!_isCompleted) return Subscribe(Event::Completed, std::move(listener));
  guard.unlock();
  listener(*this);
  return 0;
}

AssetHandle::ListenerId AssetHandle::OnUpdated(Listener listener) {
  std::scoped_lock guard(_lock);
  return Subscribe(Event::Updated, std::move(listener));
}

AssetHandle::ListenerId AssetHandle::OnCacheUpdate(Listener listener) {
  std::scoped_lock guard(_lock);
  return Subscribe(Event::CacheUpdate, std::move(listener));
}

AssetHandle::ListenerId AssetHandle::Subscribe(Event kind, Listener&& listener) {
  if (_isReleased || !listener) return 0;
  // Ids rise from 1 and are appended, so the list stays sorted by id; Raise depends on that.
  _listeners.push_back({++_lastListenerId, kind, std::move(listener)});
  return _lastListenerId;
}

void AssetHandle::RemoveListener(ListenerId id) {
  Listener removed;  // destroyed after the lock is released, as its captures may hold this handle
  std::scoped_lock guard(_lock);
  const auto found = std::ranges::find(_listeners, id, &Subscription::Id);
  if (found == _listeners.end()) return;
  removed = std::move(found->Call);
  _listeners.erase(found);
}

void AssetHandle::Post(Event kind, std::shared_ptr<AssetHandle> argument) {
  if (!_dispatcher) return;
  // The captured pointers keep both handles alive until the event has run.
  _dispatcher->TryExecuteOnMainThreadAsync(
      [self = shared_from_this(), kind, argument = std::move(argument)] { self->Raise(kind, *argument); });
}

void AssetHandle::Raise(Event kind, AssetHandle& argument) {
  std::unique_lock guard(_lock);
  // Listeners added during the round have higher ids and are not called in it. With ids 1, 2 and
  // 3, if 1 removes 2, the next search finds 3.
  const ListenerId last = _lastListenerId;
  // The list is searched anew for each call, because a listener may remove others or release the handle.
  for (ListenerId done = 0;; guard.lock()) {
    const auto next = std::ranges::find_if(
        _listeners, [&](const Subscription& listener) { return listener.Kind == kind && listener.Id > done; });
    if (next == _listeners.end() || next->Id > last) return;
    done = next->Id;
    const Listener call = next->Call;
    // Completion listeners run once; the copy made above outlives the erase.
    if (kind == Event::Completed) _listeners.erase(next);
    guard.unlock();
    try {
      call(argument);
    } catch (...) {
      (_logger ? _logger : LoggerFor("ASSETS"))->Exception(std::current_exception());
    }
  }
}

}  // namespace Halvik
