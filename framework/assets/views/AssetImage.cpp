#include "framework/assets/views/AssetImage.h"

#include <algorithm>
#include <cmath>
#include <numbers>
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

constexpr Color Outline{0.11f, 0.15f, 0.39f, 1};  // makes the dots stand out on pale ground
constexpr float SecondsWithoutDots = 0.3f;        // most files are there sooner
constexpr float PulseSeconds = 1.2f;
constexpr float LargestAreaWithDots = 1000;  // anything larger is a background

void DrawDots(DrawList& list, const Rect& area, float time, float alpha) {
  if (std::max(area.Width, area.Height) > LargestAreaWithDots) return;
  constexpr float Turn = 2 * std::numbers::pi_v<float>;
  const float size = std::clamp(std::min(area.Width, area.Height) * 0.12f, 6.f, 22.f);
  for (const int dot : {0, 1, 2}) {
    const float light = 0.5f - 0.5f * std::cos(Turn * (time - static_cast<float>(dot) * 0.2f));
    const Vector2 offset{static_cast<float>(dot - 1) * size * 1.8f, 0};
    const Rect place = Rect{area.Center().X, area.Center().Y, 0, 0}.Moved(offset).Grown(size / 2);
    const float shown = alpha * (0.4f + 0.6f * light);
    list.DrawEllipse(nullptr, place.Grown(size * 0.16f), {.Tint = Outline.WithAlpha(shown * 0.6f)});
    list.DrawEllipse(nullptr, place, {.Tint = Colors::White.WithAlpha(shown)});
  }
}

// The callback may request another file, so it has to be a copy.
void Report(const AssetImage::OnLoaded& onLoaded, const std::shared_ptr<Sprite>& sprite) {
  try {
    if (onLoaded) onLoaded(sprite);
  } catch (const std::exception& error) {
    Services::Log()->Warning("exception executing on sprite loaded action", {error.what()});
  }
}

}  // namespace

// --- Requests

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
  _onLoaded = std::move(onLoaded);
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
  if (onLoaded && held->IsCompleted()) onLoaded(held->AwaitsDownload() ? nullptr : CurrentSprite());
  return true;
}

void AssetImage::ReleaseAssets() {
  ++_requestNumber;
  if (_handleReference) _handleReference->Clear();
  _childName.clear();
  _onLoaded = nullptr;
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

// --- Showing the asset

void AssetImage::SetupSprite(AssetHandle& handle, bool mayFade) {
  if (handle.AwaitsDownload()) {
    SetLoading(true);
    Report(OnLoaded(_onLoaded), nullptr);
    return;
  }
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

  Report(std::exchange(_onLoaded, nullptr), sprite);
}

void AssetImage::SetLoading(bool isLoading) {
  if (_loading) {
    if (_loading->State() != static_cast<int>(isLoading)) _loading->SetState(isLoading);
  } else if (isLoading && !_dotsPulse) {
    _dotsPulse = Tween::FromTo(this, 0.f, 1.f, PulseSeconds,
                               [this](float time) {
                                 _dots = time;
                                 MarkChanged();
                               })
                     .SetEase(Ease::Linear)
                     .SetDelay(SecondsWithoutDots)
                     .SetRounds(-1);
  } else if (!isLoading) {
    _dotsPulse.Kill();
    _dots.reset();
  }
}

void AssetImage::SetOpacity(float opacity) {
  if (std::exchange(_opacity, opacity) != opacity) MarkChanged();
}

void AssetImage::Draw(DrawList& list, const Paint& paint) {
  if (!CurrentSprite()) {
    if (_dots) DrawDots(list, Area(), *_dots, paint.Tint.A);
    return;
  }
  Paint faded = paint;
  faded.Tint.A *= _opacity;
  Image::Draw(list, faded);
}

}  // namespace Halvik
