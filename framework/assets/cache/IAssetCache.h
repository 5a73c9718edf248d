#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "framework/assets/handles/AssetHandle.h"

namespace Halvik {

// Describes one cached asset, for diagnostics.
struct CachedAsset {
  std::string Id;
  std::int64_t SizeInBytes = 0;
  bool UseCachedData = false;  // CachedData is set instead of Resource
  AssetObject CachedData;
  std::shared_ptr<IAssetResource> Resource;
  bool IsInCache = false;  // counts towards the budget
  bool IsWeakReference = false;
};

// A memory cache for one kind of asset. Thread-safe.
class IAssetCache {
 public:
  virtual ~IAssetCache() = default;

  // Returns a new, completed handle, or null on a miss.
  virtual std::shared_ptr<AssetHandle> GetAssetHandle(const AssetInfo& info) = 0;
  // Returns false if the id is 0 or the asset is of another kind.
  virtual bool AddToCache(std::uint64_t id, const AssetObject& asset) = 0;
  // Replaces the entry after a better version has arrived. Returns false if there is no entry for the handle's id.
  virtual bool UpdateCache(AssetHandle& handle) = 0;
  virtual std::vector<CachedAsset> GetAllCached() const = 0;
  virtual const std::type_info& CachedType() const = 0;
  virtual void ForceClearAll() = 0;
  virtual std::int64_t CurrentCacheSizeBytes() const = 0;
};

using AssetCacheList = std::vector<std::shared_ptr<IAssetCache>>;

}  // namespace Halvik
