/*
 * Copies the shipped configuration to the device in two phases. Install reads the listing and runs
 * an Installation in steps: each step copies one file to the staging folder, and the last one also
 * removes the old configuration and moves the staged files to their final paths. A failure while
 * copying therefore leaves the old files untouched. Errors are logged, the staging folder is
 * removed and the returned promise is rejected, so the caller does not record the version as
 * installed.
 */
#include "framework/staticdata/StaticDataInstaller.h"

#include <filesystem>
#include <vector>

#include "engine/app/Application.h"
#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/FloatExtensions.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/staticdata/GroupFile.h"
#include "framework/staticdata/MergeData.h"
#include "framework/staticdata/RunInSteps.h"
#include "framework/staticdata/Stopwatch.h"

namespace Halvik::Data {

namespace {

// One path per line, relative to both the content folder and the data folder.
constexpr std::string_view Listing = "included_static_data.txt";
// Files are staged here until all have been copied.
const std::string StagingFolder = "halvik/static_data.new";

std::vector<std::string> ReadListing() {
  constexpr std::string_view space = " \t\r\n";
  std::string text = ReadFile(Application::ContentFolder() / Listing).value_or("");
  // Trims both ends. For blank text the first search returns npos, and npos + 1 is 0, so
  // everything is erased.
  text.erase(text.find_last_not_of(space) + 1).erase(0, text.find_first_not_of(space));
  std::vector<std::string> names;
  ForEachLine(text, [&](std::string_view name) {
    // A repeated name is kept once, because its staged copy can be moved only once.
    const bool isNew = std::ranges::find(names, name) == names.end();
    if (isNew && name.find_first_not_of(space) != name.npos) names.emplace_back(name);
  });
  return names;
}

class Installation {
 public:
  Installation(std::vector<std::string> names, std::shared_ptr<ILogger> logger)
      : _names(std::move(names)), _logger(std::move(logger)) {
    _logger->Info("Install thread started");
    // Reports 0 completed files, so the loading screen knows the total before the first copy.
    PublishProgress();
    _logger->Info(Format("Starting static data installation to directory: {0}", GroupFile::Folder));
    if (!_storage) throw std::runtime_error("no file storage");
  }

  // Returns false when the installation is complete.
  bool Step() {
    // Needs at least one name, which Install checks beforehand. With three names the progress goes
    // 0, 1, 2, 3, and the third call also puts the files in place and returns false.
    CopyToStaging(_names[_completed++]);
    PublishProgress();
    if (_completed < _names.size()) return true;
    PutInPlace();
    _logger->Info("Installation finished");
    _logger->Info("Installation took: " + Round(_stopwatch.Ms() / 1000) + " s");
    return false;
  }

 private:
  void CopyToStaging(const std::string& name) {
    const std::optional<std::string> content = ReadFile(Application::ContentFolder() / name);
    if (!content) throw std::runtime_error("listed but not shipped: " + name);
    if (!SaveFile(*_storage, StagedPath(name), *content)) throw std::runtime_error("cannot write " + name);
  }

  void PutInPlace() {
    // Runs only when every file is staged. It also forgets the installed version, so if a move
    // below fails, the next start installs again.
    StaticDataInstaller::Uninstall(*_logger);
    for (const std::string& name : _names) {
      if (!_storage->MoveFile(StagedPath(name), name, true)) throw std::runtime_error("cannot install " + name);
    }
    // The files have been moved out by now, so this only removes the leftover folders.
    StaticDataInstaller::DiscardUnfinished();
  }

  void PublishProgress() const {
    Services::Core()->EventsHub->Rise(std::make_shared<StaticDataInstallationProgress>(
        static_cast<std::int32_t>(_names.size()), static_cast<std::int32_t>(_completed)));
  }
  static std::string StagedPath(const std::string& name) { return StagingFolder + "/" + name; }

  const std::vector<std::string> _names;
  const std::shared_ptr<ILogger> _logger;
  const Stopwatch _stopwatch;
  const std::shared_ptr<IFileStorage> _storage = Services::Core()->FileStorage;
  std::size_t _completed = 0;
};

Promise<> WithoutListing(ILogger& logger) {
  const std::string reason = "Installation could not start: listing is empty";
  if (DeviceInfo::IsEngineEditor()) {
    logger.Info("Is editor and listing is empty - skipping installation");
  } else {
    logger.Error(reason);
  }
  // Rejected in the editor too, so that no version is recorded when nothing was installed.
  return Promise<>::Rejected(reason);
}

}  // namespace

std::string StaticDataInstaller::ShippedVersion() {
  const std::string& version = Services::Core()->GameVersion;
  // An empty version is returned as it is, without a build time, because Storage::Initialize tests
  // for it to skip the installation.
  if (version.empty() || DeviceInfo::IsProdBuild()) return version;
  std::error_code error;
  // The listing's write time serves as the build time, so a rebuild with the same game version
  // still counts as a new configuration. If it cannot be read, the version alone is used.
  const auto built = std::filesystem::last_write_time(Application::ContentFolder() / Listing, error);
  return error ? version : Format("{0} built {1}", version, built.time_since_epoch().count());
}

bool StaticDataInstaller::IsComplete() {
  return std::ranges::none_of(ReadListing(), [](const std::string& name) {
    std::error_code error;
    const std::uintmax_t shipped = std::filesystem::file_size(Application::ContentFolder() / name, error);
    // A file that is empty or unreadable in the shipped content does not count as lost; otherwise
    // reinstalling could never satisfy this check. An empty listing counts as complete.
    return !error && shipped > 0 && Services::Core()->FileStorage->IsFileEmpty(name);
  });
}

Promise<> StaticDataInstaller::Install(const std::shared_ptr<ILogger>& logger) {
  if (FindService<ICoroutineRunner>() == nullptr) return Promise<>::Rejected("missing coroutine runner");
  try {
    std::vector<std::string> names = ReadListing();
    if (names.empty()) return WithoutListing(*logger);
    logger->Info(Format("Files to install count: '{0}' First line: {1}", names.size(), names.front()));
    logger->Info("Starting install coroutine...");
    auto installation = std::make_shared<Installation>(std::move(names), logger);
    // The lambda owns the installation and keeps it alive between frames. The handler rethrows so
    // that the promise stays rejected after the cleanup.
    return RunInSteps([installation] { return installation->Step(); }).Catch([logger](std::exception_ptr error) {
      DiscardUnfinished();
      logger->Exception(error, {"Installation failed"});
      std::rethrow_exception(error);
    });
  } catch (...) {
    // Catches what is thrown before the steps are scheduled, such as a missing file storage in the
    // constructor.
    logger->Exception(std::current_exception(), {"Installation failed"});
    return Promise<>::Rejected(std::current_exception());
  }
}

void StaticDataInstaller::DiscardUnfinished() {
  if (const auto& storage = Services::Core()->FileStorage) storage->RemoveDirectory(StagingFolder, true);
}

void StaticDataInstaller::Uninstall(ILogger& logger) {
  logger.Info("clearing static data storage");
  // Do this first, so that an interrupted installation is not considered complete.
  ForgetInstalledVersion();
  Services::Core()->FileStorage->RemoveDirectory(std::string(GroupFile::Folder), true);
}

std::optional<std::string> LoadFromStreamingAssets(std::string_view groupName) {
  return ReadFile(Application::ContentFolder() / GroupFile::PathOf(groupName));
}

}  // namespace Halvik::Data
