/*
 * Lists the downloads folder, splits each file name into a name and a hash, and deletes what one
 * of three tests picks: the name is not in a given set, the file is another version of a given
 * asset, or the MD5 digest of the content differs from the hash. The first two run on the calling
 * thread. The digest test reads whole files, so it runs as a background job that resolves its
 * promise on the main thread.
 */
#include "framework/assets/cleaning/AssetsCleaner.h"

#include "engine/base/Console.h"
#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "framework/assets/AssetsConfig.h"
#include "framework/assets/catalogue/AssetNameRules.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/util/Crypto.h"

namespace Halvik {

namespace {

using AssetPaths = std::vector<std::string>;

std::shared_ptr<IFileStorage> StorageIfAny() {
  return Services::Initialized() ? Services::Core()->FileStorage : nullptr;
}

// Gives an empty list for a null storage or a listing without a value, so callers can loop without
// a test; inside such a loop the storage is not null.
AssetPaths ListDownloads(IFileStorage* storage) {
  if (storage == nullptr) return {};
  return storage->GetAllFilesInDirectory(AssetsConfig::ASSETS_DIR, false).value_or(AssetPaths());
}

std::optional<AssetNameRules::VersionedName> SplitPath(std::string_view path) {
  // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole path is taken;
  // a/b.png gives b.png.
  return AssetNameRules::Split(path.substr(path.rfind('/') + 1));
}

void RemoveDownload(IFileStorage& storage, ILogger& logger, const std::string& path) {
  if (!storage.RemoveFile(path)) logger.Warning("cannot remove old asset file", {path});
}

void RemoveDownloads(IFileStorage& storage, ILogger& logger, std::string_view title, const AssetPaths& paths) {
  if (paths.empty()) return;
  std::string text = Format("{0} (count: {1})", title, paths.size());
  for (const std::string& path : paths) text += "\n" + path;
  logger.Info(text);
  for (const std::string& path : paths) RemoveDownload(storage, logger, path);
}

bool HasWrongHash(const IFileStorage& storage, ILogger& logger, const std::string& path) {
  const auto name = SplitPath(path);
  if (!name) {
    // A name that yields no hash can never be verified, so it counts as wrong.
    logger.Warning("cannot get hash from file name, removing file", {path});
    return true;
  }
  const std::optional<std::string> content = ReadFile(storage.GetAbsolutePath(path));
  if (!content) return false;  // removed since the listing
  const std::string hash = Crypto::GenerateMd5(*content);
  if (AssetNameRules::IsSameHash(hash, name->Hash)) return false;
  logger.Warning("assets hashes are different, removing file",
                 {path, Format("calculated: {0}\nfrom file: {1}", hash, name->Hash)});
  return true;
}

// Catches what the check throws, so the job goes on to resolve the promise even after a failure.
void CheckAssetHashes(IFileStorage* storage, ILogger& logger, const IThreadRun& run) {
  try {
    AssetPaths marked;
    for (const std::string& path : ListDownloads(storage)) {
      // Files are removed only after the whole list has been checked, so a shutdown here deletes
      // nothing.
      if (run.IsShutdown()) return;
      if (path.ends_with(".tmp") || path.ends_with(".part")) continue;  // of a download that may still be running
      if (HasWrongHash(*storage, logger, path)) marked.push_back(path);
    }
    if (storage != nullptr) RemoveDownloads(*storage, logger, "removing wrong hash assets", marked);
  } catch (...) {
    logger.Error("exception when trying to remove broken assets", {DescribeException()});
  }
}

}  // namespace

void AssetsCleaner::CleanOldAssets(const std::set<std::string>& currentGraphicNames) const {
  const auto storage = StorageIfAny();
  if (!storage || currentGraphicNames.empty()) return;
  AssetPaths marked;
  for (const std::string& path : ListDownloads(storage.get())) {
    const auto name = SplitPath(path);
    // A name that cannot be split is left alone here; only the hash check removes such files.
    if (name && !currentGraphicNames.contains(std::string(name->Name))) marked.push_back(path);
  }
  RemoveDownloads(*storage, *_logger, "removing old assets files", marked);
}

void AssetsCleaner::ClearOldAssetVersions(const AssetInfo& assetInfo) {
  const auto current = AssetNameRules::Split(assetInfo.FileName);
  if (!current || current->Name.empty()) return;
  const auto storage = StorageIfAny();
  const std::string ownPath = AssetsConfig::DownloadPath(assetInfo.FileName);
  for (const std::string& path : ListDownloads(storage.get())) {
    const auto name = SplitPath(path);
    // The prefix test also spares the temporary file of a download that is still running.
    if (!name || name->Name != current->Name || path.starts_with(ownPath)) continue;
    _logger->Info("removing old assets version: " + path);
    RemoveDownload(*storage, *_logger, path);
  }
}

Promise<> AssetsCleaner::RemoveAssetWithWrongHashes() const {
  const Promise<> done;
  if (!Services::Initialized()) return done;
  // The job captures the storage, the logger and the promise but not this, so the cleaner may be
  // destroyed while the check runs.
  Services::Core()->BackgroundWorker->TryExecuteOnBackgroundThread(
      [storage = StorageIfAny(), logger = _logger, done](IDispatcher& dispatcher, IThreadRun& run) {
        CheckAssetHashes(storage.get(), *logger, run);
        dispatcher.TryExecuteOnMainThreadAsync([done] { done.Resolve(); });
      },
      "CheckAssetHashes");
  return done;
}

}  // namespace Halvik
