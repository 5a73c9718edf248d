#include "framework/staticdata/StaticDataInstaller.h"

#include <filesystem>
#include <vector>

#include "engine/app/Application.h"
#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/FloatExtensions.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/staticdata/FrameSteps.h"
#include "framework/staticdata/GroupFile.h"
#include "framework/staticdata/Stopwatch.h"

namespace Halvik::Data {

namespace {

// One path a line, within the shipped folder and within the data folder.
constexpr std::string_view Listing = "included_static_data.txt";
// Files wait here until all are complete.
const std::string BesideFolder = "halvik/static_data.new";

std::vector<std::string> ReadListing() {
  std::vector<std::string> names;
  const std::string text = ReadFile(Application::ContentFolder() / Listing).value_or("");
  ForEachLine(text, [&](std::string_view name) {
    const bool isNew = std::ranges::find(names, name) == names.end();
    if (isNew && name.find_first_not_of(" \t") != name.npos) names.emplace_back(name);
  });
  if (names.empty()) throw std::runtime_error("Installation could not start: listing is empty");
  return names;
}

class Installation {
 public:
  Installation(std::vector<std::string> names, std::shared_ptr<ILogger> logger)
      : _names(std::move(names)), _logger(std::move(logger)) {
    _logger->Info(Format("Files to install count: '{0}' First line: {1}", _names.size(), _names.front()));
    _logger->Info(Format("Starting static data installation to directory: {0}", GroupFile::Folder));
    _storage.RemoveDirectory(BesideFolder, true);
    TellProgress();
  }

  // False once everything is in its place.
  bool Step() {
    CopyBeside(_names[_completed++]);
    TellProgress();
    if (_completed < _names.size()) return true;
    PutInPlace();
    _logger->Info("Installation took: " + Round(_stopwatch.Ms() / 1000) + " s");
    return false;
  }

 private:
  void CopyBeside(const std::string& name) {
    const std::optional<std::string> content = ReadFile(Application::ContentFolder() / name);
    if (!content) throw std::runtime_error("listed but not shipped: " + name);
    if (!SaveFile(_storage, Beside(name), *content)) throw std::runtime_error("cannot write " + name);
  }

  void PutInPlace() {
    _storage.RemoveDirectory(std::string(GroupFile::Folder), true);
    for (const std::string& name : _names) {
      if (!_storage.MoveFile(Beside(name), name, true)) throw std::runtime_error("cannot install " + name);
    }
    _storage.RemoveDirectory(BesideFolder, true);
  }

  void TellProgress() const {
    Services::Core()->EventsHub->Rise(std::make_shared<StaticDataInstallationProgress>(
        static_cast<std::int32_t>(_names.size()), static_cast<std::int32_t>(_completed)));
  }
  static std::string Beside(const std::string& name) { return BesideFolder + "/" + name; }

  const std::vector<std::string> _names;
  const std::shared_ptr<ILogger> _logger;
  const Stopwatch _stopwatch;
  IFileStorage& _storage = *Services::Core()->FileStorage;
  std::size_t _completed = 0;
};

}  // namespace

std::string StaticDataInstaller::ShippedVersion() {
  const std::string& version = Services::Core()->GameVersion;
  if (version.empty() || DeviceInfo::IsProdBuild()) return version;
  std::error_code error;
  const auto built = std::filesystem::last_write_time(Application::ContentFolder() / Listing, error);
  return error ? version : Format("{0} built {1}", version, built.time_since_epoch().count());
}

Promise<> StaticDataInstaller::Install(const std::shared_ptr<ILogger>& logger) {
  try {
    auto installation = std::make_shared<Installation>(ReadListing(), logger);
    return RunInSteps([installation] { return installation->Step(); }).Catch([logger](std::exception_ptr error) {
      logger->Exception(error, {"Installation failed"});
      std::rethrow_exception(error);
    });
  } catch (...) {
    logger->Exception(std::current_exception());
    return Promise<>::Rejected(std::current_exception());
  }
}

}  // namespace Halvik::Data
