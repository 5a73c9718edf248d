/*
 * Caches assets by id in two layers. `_entries` holds strong references, ordered from least to
 * most recently used and limited by a budget, while `_weakTable` still finds assets that have left
 * the list but are kept alive elsewhere. A lookup tries the list first and then the table. Find,
 * EnforceBudget and TotalSize do not lock; their callers already hold `_lock`.
 */
#include "framework/assets/cache/AssetsCache.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/util/StringUtils.h"
#include "framework/ui/base/Texture2DExtensions.h"

namespace Halvik {

using StringUtils::BytesToHumanReadable;

std::int64_t AssetsCacheBase::Entry::SizeInBytes() const {
  // Counts the whole page, so two sprites on one 2 MB page add up to 4 MB. An entry without a
  // picture counts as zero and never triggers a trim by itself.
  return Picture ? Texture2DExtensions::GetMemoryUsageBytes(Picture->Page().get()) : 0;
}

std::shared_ptr<IAssetResource> AssetsCacheBase::Entry::GetResource() const {
  return std::make_shared<AssetResourceSprite>(Picture, CachedData);
}

AssetsCacheBase::AssetsCacheBase(const std::type_info& cachedType, std::int32_t maxCacheSizeMB)
    : _cachedType(cachedType),
      _logger(LoggerFor("ASSETS")->GetWrapper(Format("CACHE-{0}", ShortTypeName(cachedType)))),
      _maxSizeBytes(std::int64_t{maxCacheSizeMB} * 1024 * 1024) {
  _logger->Info("cache size: " + BytesToHumanReadable(_maxSizeBytes));
}

std::shared_ptr<AssetHandle> AssetsCacheBase::GetAssetHandle(const AssetInfo& info) {
  std::unique_lock guard(_lock);
  // The entry is copied, which keeps the asset alive once the lock is released, so the handle can
  // be built outside it.
  const std::optional<Entry> entry = Find(info.ID);
  guard.unlock();
  if (!entry) return nullptr;
  _logger->Info(Format("getting asset handle for: {0}", info.ToString()));
  auto handle = std::make_shared<AssetHandle>(_logger, info, nullptr);
  handle->SetResource(entry->GetResource(), AssetSource::Cache);
  return handle;
}

std::optional<AssetsCacheBase::Entry> AssetsCacheBase::Find(std::uint64_t id) {
  if (const auto entry = std::ranges::find(_entries, id, &Entry::ID); entry != _entries.end()) {
    // Moves the hit to the most recently used end and keeps the order of the rest: a hit on 1 in
    // 1, 2, 3 gives 2, 3, 1.
    std::rotate(entry, entry + 1, _entries.end());
    return _entries.back();
  }
  const auto weak = _weakTable.find(id);
  if (weak == _weakTable.end()) return std::nullopt;
  // An asset found only here is returned without going back into the list, so it takes up no
  // budget.
  if (const AssetObject asset = weak->second.lock()) return Entry{id, asset, SpriteOf(asset)};
  _weakTable.erase(weak);
  return std::nullopt;
}

bool AssetsCacheBase::AddToCache(std::uint64_t id, const AssetObject& asset) {
  if (id == 0 || !asset || !Accepts(*asset)) return false;
  std::scoped_lock guard(_lock);
  _weakTable[id] = asset;
  // An id that is already listed keeps its entry and its place. UpdateCache therefore erases the
  // old entry before it adds the new one.
  if (std::ranges::find(_entries, id, &Entry::ID) == _entries.end()) {
    _entries.push_back({id, asset, SpriteOf(asset)});
    EnforceBudget();
  }
  return true;
}

// A full cache shrinks to half its budget, so that it is not trimmed again on every addition.
void AssetsCacheBase::EnforceBudget() {
  const std::int64_t size = TotalSize();
  _logger->Info("current size: " + BytesToHumanReadable(size));
  if (size < _maxSizeBytes) return;

  std::int64_t keptSize = 0;
  auto firstKept = _entries.end();
  // Walks back from the newest entry and stops at the first that would exceed half the budget.
  // With 8 MB and sizes 3, 3, 1, 2 from oldest to newest, the total of 9 triggers a trim; 2 and 1
  // are kept, and the next 3 would make 6, above 4. If the newest entry alone exceeds half, the
  // list ends up empty.
  while (firstKept != _entries.begin() && keptSize + std::prev(firstKept)->SizeInBytes() <= _maxSizeBytes / 2) {
    keptSize += (--firstKept)->SizeInBytes();
  }
  _entries.erase(_entries.begin(), firstKept);
  _logger->Info("releasing cache size, prev size: " + BytesToHumanReadable(size) +
                " current size: " + BytesToHumanReadable(keptSize));
}

bool AssetsCacheBase::UpdateCache(AssetHandle& handle) {
  const std::uint64_t id = handle.Id();
  {
    // The scope ends before AddToCache, which takes the lock itself.
    std::scoped_lock guard(_lock);
    _weakTable.erase(id);  // it would go on serving the old version while any view still shows it
    if (std::erase_if(_entries, [id](const Entry& entry) { return entry.ID == id; }) == 0) return false;
  }
  // For a released handle the old entry is gone and nothing replaces it, which still counts as
  // updated.
  return handle.IsReleased() || AddToCache(id, AssetOf(handle));
}

std::vector<CachedAsset> AssetsCacheBase::GetAllCached() const {
  std::scoped_lock guard(_lock);
  std::vector<CachedAsset> records;
  for (const Entry& entry : _entries) {
    const auto weak = _weakTable.find(entry.ID);
    records.push_back({.Id = std::to_string(entry.ID),
                       .SizeInBytes = entry.SizeInBytes(),
                       .Resource = entry.GetResource(),
                       .IsInCache = true,
                       .IsWeakReference = weak != _weakTable.end() && !weak->second.expired()});
  }
  for (const auto& [id, weak] : _weakTable) {
    const AssetObject asset = weak.lock();
    // Skips assets that have expired and those the first loop has recorded, so no id appears
    // twice.
    if (!asset || std::ranges::find(_entries, id, &Entry::ID) != _entries.end()) continue;
    records.push_back({.Id = std::to_string(id), .UseCachedData = true, .CachedData = asset, .IsWeakReference = true});
  }
  return records;
}

std::map<std::uint64_t, AssetObject> AssetsCacheBase::GetAllLoadedAssets() const {
  std::scoped_lock guard(_lock);
  std::map<std::uint64_t, AssetObject> assets;
  // Covers the strong entries only; assets known just to the weak table are left out.
  for (const Entry& entry : _entries) assets.emplace(entry.ID, entry.CachedData);
  return assets;
}

void AssetsCacheBase::ForceClearAll() {
  std::scoped_lock guard(_lock);
  // Clearing this too means that assets still in use elsewhere survive, but can no longer be found
  // here.
  _weakTable.clear();
  _entries.clear();
}

std::int64_t AssetsCacheBase::CurrentCacheSizeBytes() const {
  std::scoped_lock guard(_lock);
  return TotalSize();
}

std::int64_t AssetsCacheBase::TotalSize() const {
  std::int64_t size = 0;
  for (const Entry& entry : _entries) size += entry.SizeInBytes();
  return size;
}

}  // namespace Halvik
