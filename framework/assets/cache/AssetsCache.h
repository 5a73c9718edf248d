#pragma once

#include <map>
#include <mutex>
#include <optional>

#include "engine/draw/SpriteAtlas.h"
#include "framework/assets/cache/IAssetCache.h"

namespace Halvik {

// Keeps the most recently used pictures up to a budget in bytes. A picture that has left the budget is still served
// while something else keeps it alive.
class AssetsCacheBase : public IAssetCache {
 public:
  std::shared_ptr<AssetHandle> GetAssetHandle(const AssetInfo& info) override;
  bool AddToCache(std::uint64_t id, const AssetObject& asset) override;
  bool UpdateCache(AssetHandle& handle) override;
  std::vector<CachedAsset> GetAllCached() const override;
  const std::type_info& CachedType() const override { return _cachedType; }
  void ForceClearAll() override;
  std::int64_t CurrentCacheSizeBytes() const override;

  // Returns the assets within the budget, by file id.
  std::map<std::uint64_t, AssetObject> GetAllLoadedAssets() const;

 protected:
  AssetsCacheBase(const std::type_info& cachedType, std::int32_t maxCacheSizeMB);

  virtual bool Accepts(const Object& asset) const = 0;
  virtual std::shared_ptr<Sprite> SpriteOf(const AssetObject& asset) const = 0;
  virtual AssetObject AssetOf(AssetHandle& handle) const = 0;

 private:
  struct Entry {
    std::uint64_t ID = 0;
    AssetObject CachedData;
    std::shared_ptr<Sprite> Picture;  // null for an empty atlas

    std::int64_t SizeInBytes() const;
    std::shared_ptr<IAssetResource> GetResource() const;
  };

  // These require the lock.
  std::optional<Entry> Find(std::uint64_t id);
  std::int64_t TotalSize() const;
  void EnforceBudget();

  const std::type_info& _cachedType;
  const std::shared_ptr<ILogger> _logger;
  const std::int64_t _maxSizeBytes;

  mutable std::mutex _lock;
  std::vector<Entry> _entries;  // least recently used first
  std::map<std::uint64_t, std::weak_ptr<Object>> _weakTable;
};

// Each of these supplies the sprite that stands for a cached asset and determines its size.
struct CachedSprite {
  static std::shared_ptr<Sprite> SpriteOf(std::shared_ptr<Sprite> sprite) { return sprite; }
};
struct CachedSpriteAtlas {
  static std::shared_ptr<Sprite> SpriteOf(const std::shared_ptr<SpriteAtlas>& atlas) {
    return atlas->Sprites().empty() ? nullptr : atlas->Sprites().begin()->second;
  }
};
struct CachedTexture2D {
  static std::shared_ptr<Sprite> SpriteOf(std::shared_ptr<Texture> texture) {
    return std::make_shared<Sprite>(std::move(texture));
  }
};

template <class TAsset, class TCachedAsset>
class AssetsCache final : public AssetsCacheBase {
 public:
  explicit AssetsCache(std::int32_t maxCacheSizeMB) : AssetsCacheBase(typeid(TAsset), maxCacheSizeMB) {}

 private:
  bool Accepts(const Object& asset) const override { return dynamic_cast<const TAsset*>(&asset) != nullptr; }
  std::shared_ptr<Sprite> SpriteOf(const AssetObject& asset) const override {
    return TCachedAsset::SpriteOf(std::static_pointer_cast<TAsset>(asset));
  }
  AssetObject AssetOf(AssetHandle& handle) const override { return handle.GetAsset<TAsset>(); }
};

}  // namespace Halvik
