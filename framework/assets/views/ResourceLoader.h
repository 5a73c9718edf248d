/*
 * Requests a file and decides by the asset that arrives where it goes: a sprite to the image
 * loader, a scene object to the bundle loader. The arguments of the latest call are kept in
 * members, and Route reads them there when the file comes, so they must be stored before the
 * callbacks are registered. Each loader receives a share of the handle instead of requesting the
 * file itself.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "engine/base/Format.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/views/AssetImageLoaderHalvik.h"
#include "framework/assets/views/ObjectLoader.h"
#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

// Shows a file that may be either a picture or a template, by passing it to an image loader or a bundle loader. It is a
// member of a view. Both loaders and the switch are optional.
template <class T1, class T2>
class ResourceLoader {
 public:
  using OnBundleLoaded = typename BundleLoader<T1, T2>::BeforeSetup;

  ResourceLoader(Ref<BundleLoader<T1, T2>> bundleLoader, Ref<AssetImageLoaderHalvik> imageLoader,
                 Ref<Component> ownerBehaviour, Ref<MultiSwitch> loadingSwitch)
      : _bundleLoader(std::move(bundleLoader)),
        _imageLoader(std::move(imageLoader)),
        _ownerBehaviour(std::move(ownerBehaviour)),
        _loadingSwitch(std::move(loadingSwitch)) {}
  // The callbacks registered on the handle point to this object, so a copy would share a handle
  // that still reports to the original.
  ResourceLoader(const ResourceLoader&) = delete;

  // Suits files that are pictures: no data is passed, so a template would end at the warning in
  // ShowObject.
  void LoadResourceAsync(std::uint64_t fileId, AssetImage::OnLoaded onSpriteLoaded = {}) {
    LoadResourceAsync(fileId, {}, nullptr, std::move(onSpriteLoaded));
  }
  void LoadResourceAsync(std::uint64_t fileId, OnBundleLoaded onBundleLoaded, std::shared_ptr<T1> data,
                         AssetImage::OnLoaded onSpriteLoaded = {}) {
    auto* loader = FindService<AssetsLoader>();
    if (loader == nullptr) return;
    if (fileId != _fileId) ClearLoaders();  // the previous file must not show while this one loads
    _fileId = fileId;
    _data = std::move(data);
    _onBundleLoaded = std::move(onBundleLoaded);
    _onSpriteLoaded = std::move(onSpriteLoaded);
    // The callbacks of the earlier call are still registered and will use the data and actions
    // stored just above.
    if (_handle && _handle->Id() == fileId && _handle->IsPending()) return;
    _handle = loader->LoadAssetAsync(fileId);
    if (!_handle->IsCompleted()) SetStateSafe(_loadingSwitch, 1);
    const auto route = [this](AssetHandle& handle) { Route(handle); };
    _handle.OnUpdated(route);
    _handle.OnCompleted(route);
  }

  void Clear() {
    ClearLoaders();
    SetStateSafe(_loadingSwitch, 0);
    _handle.Reset();
    _fileId = 0;
  }

 private:
  void ClearLoaders() {
    if (_bundleLoader) _bundleLoader->Clear();
    if (_imageLoader) _imageLoader->Clear();
  }

  void Route(AssetHandle& handle) {
    // The owner may be gone by the time the file arrives. While a download is awaited, the switch
    // stays as it is and the handle is kept for a later attempt.
    if (!_ownerBehaviour || _ownerBehaviour->Host().IsDestroyed() || handle.AwaitsDownload()) return;
    SetStateSafe(_loadingSwitch, 0);
    // Sprites are tested first, so a file that offers both kinds is shown as a picture.
    if (handle.HasAsset<Sprite>()) {
      ShowSprite();
    } else if (handle.HasAsset<SceneObject>()) {
      ShowObject();
    } else if (_fileId != 0) {
      Services::Log()->Warning(Format("{0} cannot load bundle with id: {1}", ClassName, _fileId));
      if (handle.IsCompleted()) _handle.Reset();  // the next request tries again
    } else {
      Services::Log()->Info(Format("{0} not loading, file id is zero", ClassName));
    }
  }

  void ShowSprite() {
    if (!_imageLoader) {
      Warn("cannot load sprite, image loader is null");
      return;
    }
    if (_bundleLoader) _bundleLoader->Clear();
    // An earlier template may have switched the image off in ShowObject, so it is switched on
    // again before it gets the file.
    _imageLoader->EnableWithImage();
    _imageLoader->Setup(_handle.Share(), _onSpriteLoaded);
  }

  void ShowObject() {
    if (!_bundleLoader) {
      Warn("cannot load object, bundle loader is null");
      return;
    }
    // This comes before the data check, so the old picture disappears even if the template cannot
    // be shown.
    if (_imageLoader) {
      _imageLoader->Clear();
      _imageLoader->DisableWithImage();
    }
    if (!_data) {
      Warn("cannot load object, data is null");
      return;
    }
    _bundleLoader->LoadBundleAsync(_data, _onBundleLoaded, _handle.Share());
  }

  static void Warn(std::string_view text) { Services::Log()->Warning(Format("{0} {1}", ClassName, text)); }

  static constexpr std::string_view ClassName = "ResourceLoader";

  const Ref<BundleLoader<T1, T2>> _bundleLoader;
  const Ref<AssetImageLoaderHalvik> _imageLoader;
  const Ref<Component> _ownerBehaviour;
  const Ref<MultiSwitch> _loadingSwitch;

  std::uint64_t _fileId = 0;
  std::shared_ptr<T1> _data;
  OnBundleLoaded _onBundleLoaded;
  AssetImage::OnLoaded _onSpriteLoaded;
  ScopedAssetHandle _handle;
};

}  // namespace Halvik
