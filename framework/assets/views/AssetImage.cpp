#include "framework/assets/views/AssetImage.h"

#include <utility>

#include "engine/base/Type.h"
#include "engine/draw/SpriteAtlas.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/views/AssetHandleReference.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

TYPE(AssetImage, Image) {
  Field("_fadeIn", &AssetImage::_fadeIn);
  Field("_fadeInDurationSec", &AssetImage::_fadeInDurationSec);
  Field("_defaultAlpha", &AssetImage::_defaultAlpha);
  Field("_loading", &AssetImage::_loading).Optional();
}

namespace {

// True for a single texture, and for a bundle of several assets, which may be pictures.
bool HoldsTextures(const AssetHandle& handle) {
  if (handle.HasAsset<Sprite>()) return false;
  const auto resource = handle.GetResource();
  return handle.HasAsset<Texture>() || (resource && !resource->GetArray().empty());
}

}  // namespace

// --- Requests ---

void AssetImage::LoadAssetAsync(std::uint64_t id, OnLoaded onLoaded, std::string childName) {
  if (Reuse(id, onLoaded)) return;
  if (auto* loader = FindService<AssetsLoader>()) {
    LoadAssetAsync(id == 0 ? ScopedAssetHandle() : loader->LoadAssetAsync(id), std::move(onLoaded),
                   std::move(childName));
  } else if (HeldHandle() != nullptr) {
    Clear();
  }
}

void AssetImage::LoadAssetAsync(ScopedAssetHandle assetHandle, OnLoaded onLoaded, std::string childName) {
  if (assetHandle && Reuse(assetHandle->Id(), onLoaded)) return;
  ReleaseAssets();
  SetAlpha(1);
  _childName = std::move(childName);
  _onLoadedOnce = std::move(onLoaded);
  if (!assetHandle || assetHandle->IsReleased()) {
    Show(nullptr, false);
    return;
  }

  RemovePreviousSprite();
  const bool isPending = !assetHandle->IsCompleted();
  if (isPending) SetLoading(true);
  SetOpacity(_fadeIn ? 0 : _defaultAlpha);
  if (!_handleReference) _handleReference = &AssetHandleReference::GetOrCreate(Host());
  _handleReference->Set(std::move(assetHandle));
  ScopedAssetHandle& handle = _handleReference->Handle();
  handle.OnUpdated(WhileAlive(this, [this](AssetHandle& updated) { SetupSprite(updated, true); }));
  handle.OnCompleted(WhileAlive(this, [this, isPending](AssetHandle& loaded) { SetupSprite(loaded, isPending); }));
}

void AssetImage::SetSprite(std::shared_ptr<Sprite> sprite) {
  ReleaseAssets();
  SetLoading(false);
  SetOpacity(_defaultAlpha);
  _showsPlaceholder = false;
  Image::SetSprite(std::move(sprite));
}

AssetHandle* AssetImage::HeldHandle() const {
  return _handleReference ? _handleReference->Handle().Get() : nullptr;
}

bool AssetImage::Reuse(std::uint64_t id, const OnLoaded& onLoaded) const {
  const AssetHandle* held = HeldHandle();
  if (held == nullptr || held->Id() != id || held->IsReleased()) return false;
  if (onLoaded && held->IsCompleted()) onLoaded(CurrentSprite());
  return true;
}

void AssetImage::ReleaseAssets() {
  ++_requestNumber;
  if (_handleReference) _handleReference->Clear();
  _childName.clear();
  _onLoadedOnce = nullptr;
  _fade.Kill();
}

// A reused list row must not show its previous picture while the next one loads.
void AssetImage::RemovePreviousSprite() {
  if (!std::exchange(_showsPlaceholder, false)) Image::SetSprite(nullptr);
}

void AssetImage::OnDestroy() {
  ReleaseAssets();
  Image::OnDestroy();
}

// --- Showing the asset ---

void AssetImage::SetupSprite(AssetHandle& handle, bool mayFade) {
  if (!_childName.empty() && HoldsTextures(handle)) {
    ShowNamedTexture(handle, mayFade);
    return;
  }
  std::shared_ptr<Sprite> sprite;
  try {
    sprite = FindSprite(handle);
  } catch (const std::exception&) {
    Services::Log()->Exception(std::current_exception(), {}, this);
  }
  if (!sprite && handle.IsCompleted()) _handleReference->Clear();  // the next request tries again
  Show(std::move(sprite), mayFade);
}

std::shared_ptr<Sprite> AssetImage::FindSprite(AssetHandle& handle) const {
  if (auto sprite = handle.GetAsset<Sprite>()) return sprite;
  if (auto texture = handle.GetAsset<Texture>()) return std::make_shared<Sprite>(std::move(texture));
  if (const SceneObject* copy = handle.GetAsset<SceneObject>()) {
    for (const Image* image : copy->GetComponentsInChildren<Image>(true)) {
      if (_childName.empty() || image->Host().Name() == _childName) return image->CurrentSprite();
    }
  }
  const auto atlas = handle.GetAsset<SpriteAtlas>();
  return atlas && !atlas->Sprites().empty() ? atlas->Sprites().begin()->second : nullptr;
}

void AssetImage::ShowNamedTexture(AssetHandle& handle, bool mayFade) {
  const auto show = WhileAlive(this, [this, mayFade, request = _requestNumber](std::shared_ptr<Sprite> sprite) {
    if (request == _requestNumber) Show(std::move(sprite), mayFade);
  });
  handle.GetAllAssets<Texture>()
      .Then([show = show, name = _childName](const std::vector<std::shared_ptr<Texture>>& textures) mutable {
        const auto found =
            std::ranges::find_if(textures, [&](const auto& texture) { return texture && texture->Name() == name; });
        show(found == textures.end() ? nullptr : std::make_shared<Sprite>(*found));
      })
      .Catch([show = show](std::exception_ptr) mutable { show(nullptr); });
}

void AssetImage::Show(std::shared_ptr<Sprite> sprite, bool mayFade) {
  _showsPlaceholder = false;
  Image::SetSprite(sprite);
  SetLoading(false);
  _fade.Kill();
  const bool fades = sprite && _fadeIn && mayFade;
  SetOpacity(fades ? 0 : _defaultAlpha);
  if (fades) {
    _fade = Tween::FromTo(this, 0.f, _defaultAlpha, _fadeInDurationSec, [this](float value) {
              SetOpacity(value);
            }).SetEase(Ease::Linear);
  }

  const OnLoaded onLoaded = std::exchange(_onLoadedOnce, nullptr);
  try {
    if (onLoaded) onLoaded(sprite);
  } catch (const std::exception& error) {
    Services::Log()->Warning("exception executing on sprite loaded action", {error.what()});
  }
}

void AssetImage::SetLoading(bool isLoading) const {
  if (_loading && _loading->State() != static_cast<int>(isLoading)) _loading->SetState(isLoading);
}

void AssetImage::SetOpacity(float opacity) {
  if (std::exchange(_opacity, opacity) != opacity) MarkChanged();
}

void AssetImage::Draw(DrawList& list, const Paint& paint) {
  if (!CurrentSprite()) return;
  Paint faded = paint;
  faded.Tint.A *= _opacity;
  Image::Draw(list, faded);
}

}  // namespace Halvik
