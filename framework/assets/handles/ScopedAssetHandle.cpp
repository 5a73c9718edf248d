#include "framework/assets/handles/ScopedAssetHandle.h"

namespace Halvik {

ScopedAssetHandle ScopedAssetHandle::Adopt(std::shared_ptr<AssetHandle> handle) {
  ScopedAssetHandle holder;
  holder._handle = std::move(handle);
  return holder;
}

ScopedAssetHandle ScopedAssetHandle::Retain(AssetHandle& handle) {
  handle.Retain();  // on a released handle, this and the later Release both do nothing
  return Adopt(handle.shared_from_this());
}

ScopedAssetHandle& ScopedAssetHandle::operator=(ScopedAssetHandle&& other) noexcept {
  ScopedAssetHandle previous(std::move(other));
  _handle.swap(previous._handle);
  _listeners.swap(previous._listeners);
  return *this;
}

void ScopedAssetHandle::Reset() {
  const auto handle = std::exchange(_handle, nullptr);
  if (!handle) return;
  for (const AssetHandle::ListenerId id : std::exchange(_listeners, {})) handle->RemoveListener(id);
  handle->Release();
}

void ScopedAssetHandle::OnCompleted(AssetHandle::Listener listener) {
  // A listener that is called immediately may reset or destroy this holder.
  const auto handle = _handle;
  if (!handle) return;
  if (const AssetHandle::ListenerId id = handle->OnCompleted(std::move(listener))) _listeners.push_back(id);
}

void ScopedAssetHandle::OnUpdated(AssetHandle::Listener listener) {
  if (_handle) _listeners.push_back(_handle->OnUpdated(std::move(listener)));
}

}  // namespace Halvik
