/*
 * Keeps the names of bundles in two sets, loading and loaded, and holds back an unload while its
 * name is in the first. A load calls MarkIsLoading and then MarkLoaded, which also carries out an
 * unload that came in between. WaitForBundleToUnload checks both sets once a frame until the name
 * has left them.
 */
#include "framework/assets/bundles/AssetBundleUnloadHelper.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/bundle/Bundle.h"
#include "engine/frame/Time.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

TYPE(AssetBundleUnloadHelper, Component) {}

void AssetBundleUnloadHelper::MarkIsLoading(const std::string& name) {
  if (name.empty()) return;
  _logger->Debug("marking loading: " + name);
  _isLoading.insert(name);
}

void AssetBundleUnloadHelper::MarkLoaded(const std::string& name) {
  if (name.empty()) return;
  _logger->Debug("marking loaded: " + name);
  _isLoading.erase(name);
  _loaded.insert(name);
  // Has to come after the insert, because Unload erases the name from `_loaded`; the other way
  // round it would stay there and waiters would run into the timeout.
  if (const auto postponed = _bundlesToUnload.extract(name)) Unload(name, postponed.mapped());
}

bool AssetBundleUnloadHelper::IsLoaded(const std::string& name) const {
  return _loaded.contains(name) || _isLoading.contains(name);
}

void AssetBundleUnloadHelper::UnloadBundle(const std::string& name, std::shared_ptr<Bundle> bundle,
                                           bool unloadAllLoadedObjects) {
  if (name.empty()) return;
  PendingUnload unload{std::move(bundle), unloadAllLoadedObjects};
  if (_isLoading.contains(name)) {
    // A later request for the same name replaces the one that is waiting.
    _bundlesToUnload[name] = std::move(unload);
  } else {
    Unload(name, unload);
  }
}

void AssetBundleUnloadHelper::Unload(const std::string& name, const PendingUnload& unload) {
  // Noted even if the bundle is null or already closed, so that waiters still keep their distance
  // in frames.
  _assetUnloadedFrameCount[name] = Time::FrameCount();
  if (unload.Bundle && unload.Bundle->IsOpen()) {
    _logger->Debug("unloading bundle: " + name);
    unload.Bundle->Unload(unload.UnloadAllLoadedObjects);
  }
  _loaded.erase(name);
  _isLoading.erase(name);
}

Sequence AssetBundleUnloadHelper::WaitForBundleToUnload(std::string name) {
  if (name.empty()) co_return;
  const Ref<AssetBundleUnloadHelper> self = this;
  const auto clock = Services::Core()->TimestampGenerator;
  const double start = clock->GetSecondsFromStartup();
  while (IsLoaded(name)) {
    if (const double elapsed = clock->GetSecondsFromStartup() - start; elapsed > MAX_WAIT_SECONDS) {
      _logger->Warning("bundle is still loading, but waiting time passed", {name, Format("elapsed: {0} [s]", elapsed)});
      break;
    }
    co_await NextFrame();
    // The component may have been destroyed during the frame, so this check must precede any use
    // of a member.
    if (!self) co_return;
  }
  _logger->Debug("bundle is unloaded: " + name);

  const auto unloaded = _assetUnloadedFrameCount.find(name);
  if (unloaded == _assetUnloadedFrameCount.end()) co_return;
  const std::int32_t framesPassed = Time::FrameCount() - unloaded->second;
  // After an unload in frame 100, a check in frame 101 finds one frame passed and waits for one
  // more.
  if (framesPassed < FRAMES_DELAY) co_await WaitForFrames(FRAMES_DELAY - framesPassed);
}

}  // namespace Halvik
