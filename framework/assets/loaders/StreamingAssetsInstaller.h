#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/assets/loaders/StreamingAssetInfo.h"

namespace Halvik {

class IFileStorage;

// Stores the game version whose shipped files were last installed completely.
class IStreamingAssetsInstalledSetting {
 public:
  virtual std::string StreamingAssetsInstalledVersion() const = 0;
  virtual void SetStreamingAssetsInstalledVersion(const std::string& version) = 0;

 protected:
  virtual ~IStreamingAssetsInstalledSetting() = default;
};

// Copies the shipped files into the data folder, once per game version. Main thread only.
class StreamingAssetsInstaller {
 public:
  // The file storage and the setting may be null. The setting must outlive the installation.
  StreamingAssetsInstaller(const std::shared_ptr<ILogger>& logger, std::shared_ptr<IFileStorage> fileStorage,
                           IStreamingAssetsInstalledSetting* installedSetting, std::string gameVersion);

  // `progress` receives fractions from 0 to 1. The installer must outlive the sequence.
  Sequence Install(std::function<void(float)> progress = {});
  bool Installed() const { return _installed; }  // true once an installation has started

  std::optional<std::vector<StreamingAssetInfo>> GetAssetsPaths() const;
  static std::filesystem::path StreamingAssetsPath();

 private:
  bool CopyFromPackage(const std::string& fileName) const;

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IFileStorage> _fileStorage;
  IStreamingAssetsInstalledSetting* const _installedSetting;
  const std::string _gameVersion;
  bool _installed = false;
};

}  // namespace Halvik
