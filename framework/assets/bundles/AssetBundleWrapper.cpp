/*
 * Loads assets from an open bundle in a coroutine and tells the unload helper when each load
 * begins and ends. Both kinds of load go through StartLoadFromBundle, which returns a rejected
 * promise if the bundle is closed or no runner exists. Unload uses the same helper and the same
 * name, so that an unload requested during a load is postponed until the load ends.
 */
#include "framework/assets/bundles/AssetBundleWrapper.h"

#include <functional>

#include "engine/base/MainThread.h"
#include "engine/bundle/Bundle.h"
#include "framework/assets/bundles/AssetBundleUnloadHelper.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {
namespace {

// The parameters are taken by value, because the coroutine outlives the call that starts it and
// references could dangle after the first suspension.
template <class T>
Sequence LoadFromBundle(Ref<AssetBundleUnloadHelper> helper, std::string bundleName, std::shared_ptr<Bundle> bundle,
                        std::function<T(Bundle&)> load, Promise<T> promise) {
  if (helper) helper->MarkIsLoading(bundleName);
  co_await NextFrame();
  T result;
  std::exception_ptr error;
  // The exception is kept for later so that MarkLoaded runs on this path too; otherwise the name
  // would stay marked as loading and a postponed unload would not run.
  try {
    result = load(*bundle);
  } catch (const std::exception&) {
    error = std::current_exception();
  }
  // Precedes settling the promise, so that whoever receives the result finds the load already
  // finished.
  if (helper) helper->MarkLoaded(bundleName);
  if (error) {
    promise.Reject(error);
  } else {
    promise.Resolve(std::move(result));
  }
}

template <class T>
Promise<T> StartLoadFromBundle(const Ref<AssetBundleUnloadHelper>& helper, std::string bundleName,
                               const std::shared_ptr<Bundle>& bundle, std::function<T(Bundle&)> load) {
  if (!bundle || !bundle->IsOpen()) return Promise<T>::Rejected("null asset bundle");
  ICoroutineRunner* runner = Services::Core()->CoroutineRunner();
  if (runner == nullptr) return Promise<T>::Rejected("no coroutine runner");
  Promise<T> promise;
  runner->Run(LoadFromBundle(helper, std::move(bundleName), bundle, std::move(load), promise));
  return promise;
}

}  // namespace

AssetBundleWrapper::AssetBundleWrapper(Ref<AssetBundleUnloadHelper> unloadHelper, AssetInfo assetInfo,
                                       std::shared_ptr<Bundle> bundle, std::optional<std::string> forcedAssetName)
    : _unloadHelper(std::move(unloadHelper)),
      _assetBundle(std::move(bundle)),
      _assetInfo(std::move(assetInfo)),
      _forcedAssetName(std::move(forcedAssetName)),
      _dispatcher(Services::Core()->Dispatcher) {}

std::string AssetBundleWrapper::GetBundleName() const {
  // Loads and unloads must both use this name, or the helper could not match them.
  return _forcedAssetName.value_or(_assetInfo.FileName);
}

bool AssetBundleWrapper::IsValid() const {
  // The file name is required even if a forced name is set.
  return _assetBundle && _assetBundle->IsOpen() && !_assetInfo.FileName.empty();
}

Promise<std::shared_ptr<Object>> AssetBundleWrapper::LoadAssetAsync(std::string name) {
  return StartLoadFromBundle<std::shared_ptr<Object>>(
      _unloadHelper, GetBundleName(), _assetBundle,
      [name = std::move(name)](Bundle& bundle) { return bundle.LoadAsset(name); });
}

Promise<AssetBundleWrapper::Objects> AssetBundleWrapper::LoadAll() {
  return StartLoadFromBundle<Objects>(_unloadHelper, GetBundleName(), _assetBundle, &Bundle::LoadAllAssets);
}

void AssetBundleWrapper::Unload(bool unloadAllLoadedObjects) {
  // Captures copies instead of `this`, since a queued call may run after the wrapper is gone. The
  // helper is tested when the call runs, not when it is queued.
  const auto unload = [helper = _unloadHelper, name = GetBundleName(), bundle = _assetBundle, unloadAllLoadedObjects] {
    if (helper) helper->UnloadBundle(name, bundle, unloadAllLoadedObjects);
  };
  if (MainThread::IsCurrent()) {
    unload();
  } else {
    _dispatcher->TryExecuteOnMainThreadAsync(unload);
  }
}

}  // namespace Halvik
