/*
 * Copies the listed files from the package into the installed folder, where StreamingAssetLoader
 * looks first, and removes files that the list no longer names. Install runs as a sequence that
 * gives way to the next frame when its time is used up. CopyFromPackage compares the content with
 * the hash in the file name, if there is one, before it saves anything. Files that are already
 * present are not copied again.
 */
#include "framework/assets/loaders/StreamingAssetsInstaller.h"

#include <set>

#include "engine/app/Application.h"
#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "framework/assets/AssetsConfig.h"
#include "framework/assets/catalogue/AssetNameRules.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/Crypto.h"

namespace Halvik {
namespace {

constexpr double InstallBudgetMs = 100;  // per frame

// Keeps only the last part of the name, so "a/b/c.png" is stored as "c.png" directly in the
// installed folder. Install compares the result as text with the paths from the directory listing.
std::string InstalledPathOf(const std::string& fileName) {
  return AssetsConfig::INSTALLED_ASSETS_DIR + ("/" + std::filesystem::path(fileName).filename().string());
}

}  // namespace

StreamingAssetsInstaller::StreamingAssetsInstaller(const std::shared_ptr<ILogger>& logger,
                                                   std::shared_ptr<IFileStorage> fileStorage,
                                                   IStreamingAssetsInstalledSetting* installedSetting,
                                                   std::string gameVersion)
    : _logger(logger->GetWrapper("INSTALLER")),
      _fileStorage(std::move(fileStorage)),
      _installedSetting(installedSetting),
      _gameVersion(std::move(gameVersion)) {}

Sequence StreamingAssetsInstaller::Install(std::function<void(float)> progress) {
  _installed = true;
  if (_gameVersion.empty() || _installedSetting == nullptr) co_return;
  if (_installedSetting->StreamingAssetsInstalledVersion() == _gameVersion) co_return;
  const auto shipped = GetAssetsPaths();
  // Leaving here does not store the version, so the next start tries again.
  if (!shipped) co_return;

  std::set<std::string> present;
  if (const auto files = _fileStorage ? _fileStorage->GetAllFilesInDirectory(AssetsConfig::INSTALLED_ASSETS_DIR, true)
                                      : std::nullopt) {
    present.insert(files->begin(), files->end());
  }
  // Starts with everything present, and the loop strikes off each listed file. With a and b
  // present and b and c listed, c is copied and a is removed.
  std::set<std::string> outdated = present;

  if (progress) progress(0);
  const auto clock = Services::Core()->TimestampGenerator;
  double frameStart = clock->GetMillisecondsFromStartupDouble();
  std::size_t installedCount = 0;
  for (const StreamingAssetInfo& file : *shipped) {
    const std::string path = InstalledPathOf(file.FileName);
    // This has to come before the `continue` below, or files that are present and still listed
    // would be deleted as outdated.
    outdated.erase(path);
    if (present.contains(path) || !CopyFromPackage(file.FileName)) continue;
    ++installedCount;
    if (progress) progress(static_cast<float>(installedCount) / static_cast<float>(shipped->size()));
    // The time is checked only after a copy, so one large file can exceed the budget. The clock
    // restarts after the wait, so that time between frames does not count.
    if (clock->GetMillisecondsFromStartupDouble() - frameStart > InstallBudgetMs) {
      co_await NextFrame();
      frameStart = clock->GetMillisecondsFromStartupDouble();
    }
  }
  if (progress) progress(1);
  _logger->Info(Format("installed assets count: {0}", installedCount));

  std::size_t removedCount = 0;
  // Without a file storage `present` is empty, and so is `outdated`, so the null pointer is not
  // used here.
  for (const std::string& path : outdated) removedCount += _fileStorage->RemoveFile(path);
  _logger->Info(Format("removed old files count: {0}", removedCount));

  // Stored last, so an installation that is cut short runs again and skips the files it has
  // already copied.
  _installedSetting->SetStreamingAssetsInstalledVersion(_gameVersion);
  _logger->Info("installation completed");
}

// A file that is not copied is still served from the package.
bool StreamingAssetsInstaller::CopyFromPackage(const std::string& fileName) const {
  if (!_fileStorage) return false;
  std::string content;
  try {
    // A missing file and an empty one are treated alike, and neither is installed.
    content = ReadFile(StreamingAssetsPath() / ShippedAssetPath(fileName)).value_or("");
  } catch (const std::system_error&) {
    return false;
  }
  if (content.empty()) return false;
  const auto name = AssetNameRules::Split(fileName);
  // A name that cannot be split carries no hash to compare, so its content is accepted as it is.
  if (name && !AssetNameRules::IsSameHash(name->Hash, Crypto::GenerateMd5(content))) return false;
  return SaveFile(*_fileStorage, InstalledPathOf(fileName), content);
}

std::optional<std::vector<StreamingAssetInfo>> StreamingAssetsInstaller::GetAssetsPaths() const {
  return ReadShippedAssets(StreamingAssetsPath(), *_logger);
}

std::filesystem::path StreamingAssetsInstaller::StreamingAssetsPath() {
  return Application::ContentFolder();
}

}  // namespace Halvik
