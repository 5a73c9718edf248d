/*
 * Remembers what an image should show, an id or a handle, and passes it on each time Apply runs,
 * which happens in both Setup calls and on enabling. Each Setup resets the other source, so a
 * handle and a nonzero id are not in force together.
 */
#include "framework/assets/views/AssetImageLoaderHalvik.h"

#include "engine/base/Type.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

TYPE(AssetImageLoaderHalvik, Component) {
  Field("_id", &AssetImageLoaderHalvik::_id);
  Field("_image", &AssetImageLoaderHalvik::_image).OrOnSameObject();
  Field("_defaultImage", &AssetImageLoaderHalvik::_defaultImage).Optional();
}

void AssetImageLoaderHalvik::Setup(std::uint64_t id, AssetImage::OnLoaded onSpriteLoaded) {
  _onSpriteLoaded = std::move(onSpriteLoaded);
  _assetHandle.Reset();
  _id = id;
  Apply();
}

void AssetImageLoaderHalvik::Setup(ScopedAssetHandle assetHandle, AssetImage::OnLoaded onSpriteLoaded) {
  _onSpriteLoaded = std::move(onSpriteLoaded);
  _assetHandle = std::move(assetHandle);
  _id = 0;
  Apply();
}

void AssetImageLoaderHalvik::Clear() {
  _onSpriteLoaded = nullptr;
  _assetHandle.Reset();
  _id = 0;
  if (AssetImage* image = Target()) image->Clear();
}

void AssetImageLoaderHalvik::EnableWithImage() {
  SetEnabled(true);
  if (AssetImage* image = Target()) image->SetEnabled(true);
  ChangeActive(&Host(), true);
}

void AssetImageLoaderHalvik::DisableWithImage() {
  SetEnabled(false);
  if (AssetImage* image = Target()) image->SetEnabled(false);
}

AssetImage* AssetImageLoaderHalvik::Target() const {
  return _image ? _image.Get() : Host().GetComponent<AssetImage>();
}

void AssetImageLoaderHalvik::Apply() {
  const bool isEmpty = _id == 0 && !_assetHandle;
  SetStateSafe(_defaultImage, isEmpty);
  AssetImage* image = Target();
  if (image == nullptr) return;
  if (_assetHandle) {
    // The component keeps its own handle and passes on a share, so the next enabling can show the
    // same file again.
    image->LoadAssetAsync(_assetHandle.Share(), _onSpriteLoaded);
  } else if (isEmpty && _defaultImage) {
    image->Clear();
  } else {
    // Without a default image, id 0 comes here too, so the callback still reaches the image.
    image->LoadAssetAsync(_id, _onSpriteLoaded);
  }
}

}  // namespace Halvik
