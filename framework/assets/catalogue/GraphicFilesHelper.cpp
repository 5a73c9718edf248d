#include "framework/assets/catalogue/GraphicFilesHelper.h"

#include <filesystem>

#include "engine/base/Format.h"
#include "framework/assets/AssetsConfig.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/files/IFileStorage.h"
#include "framework/core/threads/IBackgroundWorker.h"

namespace Halvik {

GraphicFilesHelper::GraphicFilesHelper(IApplicationController* applicationController,
                                       std::shared_ptr<IBackgroundWorker> backgroundWorker,
                                       std::shared_ptr<IFileStorage> fileStorage, std::shared_ptr<ILogger> logger,
                                       std::function<std::int64_t()> filesUpdatedTimestamp,
                                       std::map<std::uint64_t, FileInfo> lowestQualityFiles)
    : _backgroundWorker(std::move(backgroundWorker)),
      _fileStorage(std::move(fileStorage)),
      _logger(std::move(logger)),
      _filesUpdatedTimestamp(std::move(filesUpdatedTimestamp)),
      _lowestQualityFiles(std::move(lowestQualityFiles)) {
  if (applicationController == nullptr) return;
  applicationController->AddOnApplicationPause({this, &GraphicFilesHelper::ResetUpdate});
  applicationController->AddOnApplicationFocus({this, &GraphicFilesHelper::ResetUpdate});
}

// Both the id and the exact file name must match. The table is const after construction, which
// lets other threads read it without a lock.
bool GraphicFilesHelper::IsValidForLowestQuality(std::uint64_t id, std::string_view fileName) const {
  const auto found = _lowestQualityFiles.find(id);
  return found != _lowestQualityFiles.end() && found->second.Name == fileName;
}

void GraphicFilesHelper::ClearOldFiles(std::set<std::string> currentFileNames) {
  // The flag is consumed only when the set is not empty, so a call made before any names are known
  // leaves the cleaning pending for a later one.
  if (!currentFileNames.empty() && std::exchange(IsClearRequired, false)) ClearOldCache(std::move(currentFileNames));
}

void GraphicFilesHelper::ClearOldCache(std::set<std::string> currentFileNames) const {
  // The task owns its copies and does not capture this, so it can still run after the helper is
  // gone. An empty set would select every file with an ASCII name for deletion.
  auto clear = [storage = _fileStorage, logger = _logger, current = std::move(currentFileNames)](IDispatcher&,
                                                                                                 IThreadRun&) {
    const auto paths = storage->GetAllFilesInDirectory(AssetsConfig::ASSETS_DIR, false);
    if (!paths) return;
    std::vector<std::string> names;
    for (const std::string& path : *paths) {
      // The catalogue set holds bare file names, so the folder part is dropped before the
      // comparison.
      std::string name = std::filesystem::path(path).filename();
      // File systems may normalize other names, which then no longer equal the catalogue's.
      const bool isAscii = std::ranges::all_of(name, [](unsigned char byte) { return byte < 0x80; });
      if (isAscii && !current.contains(name)) names.push_back(std::move(name));
    }
    std::string text = Format("local files to delete (count {0}):", names.size());
    for (const std::string& name : names) text += "\n" + name;
    logger->Info(text);
    for (const std::string& name : names) storage->RemoveFile(AssetsConfig::DownloadPath(name));
  };
  _backgroundWorker->TryExecuteOnBackgroundThread(std::move(clear), "GraphicFilesHelper.ClearOldCache");
}

void GraphicFilesHelper::ResetUpdate() {
  // Clearing the flag here makes a second event for the same interruption do nothing.
  if (!std::exchange(IsUpdateInProgress, false)) return;
  _logger->Info("Update was in progress, resetting");
  // Zero differs from any nonzero remote timestamp, so IsUpdateRequired is true again and the
  // update can restart.
  LocalUpdateTimestamp = 0;
}

}  // namespace Halvik
