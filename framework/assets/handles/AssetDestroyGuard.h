#pragma once

#include "engine/scene/Component.h"
#include "framework/assets/handles/ScopedAssetHandle.h"

namespace Halvik {

// Keeps an asset loaded for as long as its scene object lives.
class AssetDestroyGuard : public Component {
 public:
  AssetHandle* Handle() const { return _handle.Get(); }
  // Releases the previous handle. Setting the same handle again leaves the guard with one count.
  void SetHandle(ScopedAssetHandle handle) { _handle = std::move(handle); }

 protected:
  void OnDestroy() override { _handle.Reset(); }

 private:
  ScopedAssetHandle _handle;
};

}  // namespace Halvik
