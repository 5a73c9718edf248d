#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Promise.h"
#include "engine/scene/SceneObject.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/FindService.h"

namespace Zemlo::ArithmeticRun {

// Something that has to be loaded before a level starts.
template <class TAsset>
class IAsset {
 public:
  virtual ~IAsset() = default;
  // Loads it once. Every call returns the same promise.
  virtual Promise<> Load() = 0;
  // Returns null until it is loaded.
  virtual TAsset* Loaded() const = 0;
};

// The template of an object in the scene.
using ITemplateAsset = IAsset<SceneObject>;

// An asset that is there from the start.
template <class TAsset>
class LocalAsset : public IAsset<TAsset> {
 public:
  explicit LocalAsset(TAsset* asset) : _asset(asset) {}
  Promise<> Load() override { return _promise; }
  TAsset* Loaded() const override { return _asset.Get(); }

 private:
  const Ref<TAsset> _asset;
  const Promise<> _promise = Promise<>::Resolved();
};

// A file of the asset catalogue. After a failure it stays failed; make a new one to try again.
template <class TAsset>
class RemoteAsset : public IAsset<TAsset>, public Tracked {
 public:
  explicit RemoteAsset(std::uint64_t fileId) : _fileId(fileId) {}

  Promise<> Load() override {
    if (_handle || !_promise.IsPending()) return _promise;
    auto* loader = FindService<AssetsLoader>();
    if (loader == nullptr) {
      _promise.Reject("there is no assets loader");
      return _promise;
    }
    _handle = loader->LoadAssetAsync(_fileId);
    _handle.OnCompleted([this](AssetHandle& handle) { OnCompleted(handle); });
    return _promise;
  }
  TAsset* Loaded() const override { return _asset.Get(); }
  bool HasFailed() const { return !_promise.IsPending() && !_asset; }

 private:
  void OnCompleted(AssetHandle& handle) {
    _asset = handle.GetAsset<TAsset>();
    if (_asset) {
      _promise.Resolve();
    } else {
      _promise.Reject("loaded asset is null");
    }
  }

  const std::uint64_t _fileId;
  const Promise<> _promise;
  Ref<TAsset> _asset;
  ScopedAssetHandle _handle;
};

// Resolves when all of them have resolved, and rejects as soon as one does.
Promise<> WhenAll(const std::vector<Promise<>>& promises);

// The assets of one object, such as a kind of obstacle.
struct ObjectAssetsLoadConfig {
  std::int32_t Id = 0;
  std::vector<std::shared_ptr<ITemplateAsset>> Assets;
};

class ObjectAssetsPreloader {
 public:
  // Throws if two of them have the same id.
  explicit ObjectAssetsPreloader(std::span<const ObjectAssetsLoadConfig> configs);
  // Throws if there is no config for an id.
  Promise<> LoadAssets(std::span<const std::int32_t> ids) const;

 private:
  std::map<std::int32_t, std::vector<std::shared_ptr<ITemplateAsset>>> _assets;
};

}  // namespace Zemlo::ArithmeticRun
