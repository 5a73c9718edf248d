#pragma once

#include "engine/scene/Component.h"
#include "framework/assets/handles/ScopedAssetHandle.h"

namespace Halvik {

// Holds the handle of the asset that its scene object shows.
class AssetHandleReference : public Component {
 public:
  static AssetHandleReference& GetOrCreate(SceneObject& object);

  ScopedAssetHandle& Handle() { return _handle; }
  void Set(ScopedAssetHandle handle) { _handle = std::move(handle); }
  void Clear() { _handle.Reset(); }

 protected:
  void OnDestroy() override { Clear(); }

 private:
  ScopedAssetHandle _handle;
};

}  // namespace Halvik
