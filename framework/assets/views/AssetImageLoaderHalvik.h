#pragma once

#include <cstdint>

#include "framework/assets/views/AssetImage.h"

namespace Halvik {

// Shows a stored file id or a ready handle in an AssetImage whenever it is enabled:
//
//   <AssetImage preserveAspect="true"/>
//   <AssetImageLoaderHalvik _id="320"/>
class AssetImageLoaderHalvik : public Component {
 public:
  void Setup(std::uint64_t id, AssetImage::OnLoaded onSpriteLoaded = {});
  void Setup(ScopedAssetHandle assetHandle, AssetImage::OnLoaded onSpriteLoaded = {});
  void Clear();

  void EnableWithImage();  // also activates the scene object
  void DisableWithImage();

 protected:
  void OnEnable() override { Apply(); }
  void OnDestroy() override { _assetHandle.Reset(); }

 private:
  friend struct AssetImageLoaderHalvikType;

  AssetImage* Target() const;
  void Apply();

  std::uint64_t _id = 0;
  Ref<AssetImage> _image;          // defaults to the one on the same object
  Ref<MultiSwitch> _defaultImage;  // 1 when there is nothing to show

  ScopedAssetHandle _assetHandle;
  AssetImage::OnLoaded _onSpriteLoaded;
};

}  // namespace Halvik
