#pragma once

#include <memory>
#include <vector>

#include "framework/assets/handles/AssetHandle.h"

namespace Halvik {

// Owns one reference count of an asset handle and releases it exactly once: on Reset, on assignment or on destruction.
// Listeners added here are removed at the same moment, so they may capture the object that has the holder as a member,
// and a reused view is never called back for its previous asset. Main thread only.
//
//   _icon = loader->LoadAssetAsync(fileId);
//   _icon.OnCompleted([this](AssetHandle& handle) { _image->SetSprite(handle.GetAsset<Sprite>()); });
class [[nodiscard]] ScopedAssetHandle {
 public:
  ScopedAssetHandle() = default;
  // Takes over a count that the caller owns.
  static ScopedAssetHandle Adopt(std::shared_ptr<AssetHandle> handle);
  // Adds a count of its own. A released handle stays released.
  static ScopedAssetHandle Retain(AssetHandle& handle);

  ScopedAssetHandle(ScopedAssetHandle&& other) noexcept = default;
  ScopedAssetHandle& operator=(ScopedAssetHandle&& other) noexcept;
  ~ScopedAssetHandle() { Reset(); }

  // Returns a second holder of the same handle, without the listeners.
  ScopedAssetHandle Share() const { return _handle ? Retain(*_handle) : ScopedAssetHandle(); }
  void Reset();

  // Calls the listener once: immediately if the handle has completed, otherwise in a later tick. It is also called
  // when the load fails; the handle then has no asset. Does nothing on an empty holder.
  void OnCompleted(AssetHandle::Listener listener);
  void OnUpdated(AssetHandle::Listener listener);

  explicit operator bool() const { return _handle != nullptr; }
  AssetHandle* Get() const { return _handle.get(); }
  AssetHandle* operator->() const { return _handle.get(); }
  AssetHandle& operator*() const { return *_handle; }

 private:
  std::shared_ptr<AssetHandle> _handle;
  std::vector<AssetHandle::ListenerId> _listeners;
};

}  // namespace Halvik
