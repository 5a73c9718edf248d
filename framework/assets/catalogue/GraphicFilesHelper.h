#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/base/Ref.h"
#include "framework/assets/catalogue/IAssetsVerifier.h"
#include "framework/core/ILogger.h"

namespace Halvik {

class IApplicationController;
class IBackgroundWorker;
class IFileStorage;

// Verifies shipped files against the catalogue and deletes files that are no longer in it. Main thread only, except for
// IsValidForLowestQuality.
class GraphicFilesHelper : public IAssetsVerifier, public Tracked {
 public:
  struct FileInfo {
    std::uint64_t Id = 0;
    std::string Name;
    std::int32_t Quality = 0;
  };

  // Only the files in `lowestQualityFiles` may stand in for another quality. The controller and the timestamp function
  // may be null.
  GraphicFilesHelper(IApplicationController* applicationController, std::shared_ptr<IBackgroundWorker> backgroundWorker,
                     std::shared_ptr<IFileStorage> fileStorage, std::shared_ptr<ILogger> logger,
                     std::function<std::int64_t()> filesUpdatedTimestamp,
                     std::map<std::uint64_t, FileInfo> lowestQualityFiles = {});

  bool IsValidForLowestQuality(std::uint64_t id, std::string_view fileName) const override;

  // Runs ClearOldCache if IsClearRequired is set and the set is not empty.
  void ClearOldFiles(std::set<std::string> currentFileNames);
  // Deletes all other downloaded files, in the background.
  void ClearOldCache(std::set<std::string> currentFileNames) const;

  std::int64_t RemoteUpdateTimestamp() const { return _filesUpdatedTimestamp ? _filesUpdatedTimestamp() : 0; }
  bool IsUpdateRequired() const { return LocalUpdateTimestamp != RemoteUpdateTimestamp(); }
  bool CanStartUpdate() const { return !IsUpdateInProgress && IsUpdateRequired(); }
  // Abandons an update in progress. Called when the application is paused, resumed or changes focus.
  void ResetUpdate();

  bool IsUpdateInProgress = false;
  std::int64_t LocalUpdateTimestamp = 0;
  bool IsClearRequired = true;

 private:
  const std::shared_ptr<IBackgroundWorker> _backgroundWorker;
  const std::shared_ptr<IFileStorage> _fileStorage;
  const std::shared_ptr<ILogger> _logger;
  const std::function<std::int64_t()> _filesUpdatedTimestamp;
  const std::map<std::uint64_t, FileInfo> _lowestQualityFiles;
};

}  // namespace Halvik
