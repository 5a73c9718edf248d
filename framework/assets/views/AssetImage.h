#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/ui/graphic/Image.h"
#include "framework/assets/handles/ScopedAssetHandle.h"

namespace Halvik {

class AssetHandleReference;
class MultiSwitch;

// An image that shows a file of the catalogue. While the file is on its way, it shows the sprite set in the template,
// or else pulsing dots; a background or an image with a `_loading` switch has no dots. A file that could not be
// downloaded still counts as loading, and appears when a later attempt brings it.
//
//   _icon->LoadAssetAsync(item.IconId);
class AssetImage : public Image {
 public:
  using OnLoaded = std::function<void(const std::shared_ptr<Sprite>& sprite)>;

  // `onLoaded` is called when the load ends, with null if there is no picture, and again if a later attempt brings one.
  // It is dropped if another file is requested first, or if the same file is already loading. `childName` picks a
  // texture or an image inside the file.
  void LoadAssetAsync(std::uint64_t id, OnLoaded onLoaded = {}, std::string childName = {});
  void LoadAssetAsync(ScopedAssetHandle assetHandle, OnLoaded onLoaded = {}, std::string childName = {});
  // Releases the file and shows the given sprite instead.
  void SetSprite(std::shared_ptr<Sprite> sprite);
  void Clear() { SetSprite(nullptr); }

  // The opacity with which the sprite is drawn: the tint's alpha, scaled by the default alpha and the fade.
  float ShownAlpha() const { return Tint().A * _opacity; }

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  void OnDestroy() override;

 private:
  friend struct AssetImageType;

  AssetHandle* HeldHandle() const;
  // Returns true, after answering the callback if possible, if the file is already held.
  bool Reuse(std::uint64_t id, const OnLoaded& onLoaded) const;
  void ReleaseAssets();
  void RemovePreviousSprite();

  void SetupSprite(AssetHandle& handle, bool mayFade);
  std::shared_ptr<Sprite> FindSprite(AssetHandle& handle) const;
  void ShowNamedTexture(AssetHandle& handle, bool mayFade);
  void Show(std::shared_ptr<Sprite> sprite, bool mayFade);
  void SetLoading(bool isLoading);
  void SetOpacity(float opacity);

  bool _fadeIn = false;
  float _fadeInDurationSec = 0.3f;
  float _defaultAlpha = 1;
  Ref<MultiSwitch> _loading;  // 1 while the file is on its way

  Ref<AssetHandleReference> _handleReference;
  OnLoaded _onLoaded;
  std::string _childName;
  std::uint32_t _requestNumber = 0;  // identifies the results of earlier requests
  bool _showsPlaceholder = true;
  float _opacity = 1;
  Tween _fade;
  std::optional<float> _dots;  // how far their pulse has come, 0 to 1
  Tween _dotsPulse;
};

}  // namespace Halvik
