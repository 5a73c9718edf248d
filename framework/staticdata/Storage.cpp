/*
 * Connects the static data service to the installer, the merge code and the loaded groups.
 * Initialize installs the shipped configuration when needed and then records its version; Save and
 * ApplyAbTest pass server data on. The groups are released when the application quits, so later
 * calls must cope with their absence.
 */
#include "framework/staticdata/Storage.h"

#include "engine/app/Preferences.h"
#include "engine/base/Command.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/util/FloatExtensions.h"
#include "framework/staticdata/MergeData.h"
#include "framework/staticdata/StaticDataInstaller.h"
#include "framework/staticdata/Stopwatch.h"

namespace Halvik::Data {

std::shared_ptr<Storage> Storage::Create(std::shared_ptr<StaticData> staticData) {
  std::shared_ptr<Storage> storage(new Storage(std::move(staticData)));
  ServiceLocator& core = *Services::Core();
  if (core.ApplicationController) {
    core.ApplicationController->AddOnApplicationQuit({storage.get(), &Storage::OnApplicationQuit});
  }
  core.AddService<IStaticDataStorage>(storage);
  return storage;
}

Promise<> Storage::Initialize() {
  const Stopwatch stopwatch;
  const std::string version = StaticDataInstaller::ShippedVersion();
  StaticDataInstaller::DiscardUnfinished();
  Promise<> installed = Promise<>::Resolved();
  if (version.empty()) {
    _logger->Warning("null current game version");
  } else if (Preferences::GetText(InstalledVersionKey) != version || !StaticDataInstaller::IsComplete()) {
    installed = StaticDataInstaller::Install(_logger).Then([version] {
      // Written only after a successful installation. If the game is killed earlier, the old or
      // forgotten version remains and the next start tries again.
      Preferences::SetText(InstalledVersionKey, version);
      Preferences::Save();
    });
  }
  return installed.Then(
      [logger = _logger, stopwatch] { logger->Info("initialized, duration: " + Round(stopwatch.Ms()) + " [ms]"); });
}

void Storage::Save(std::string_view data) {
  if (data.empty()) return;
  const Stopwatch stopwatch;
  // After quit the groups are null, but the changes are still merged into the files.
  if (!MergeData(data, *Services::Core()->FileStorage, _staticData.get())) {
    _logger->Warning("cannot merge static data");
  }
  _logger->Info("saved, duration: " + Round(stopwatch.Ms()) + " [ms]");
}

void Storage::ApplyAbTest(std::string_view data) {
  if (data.empty() || !_staticData) return;
  const Stopwatch stopwatch;
  // The qualification is needed because the member function hides the free function of the same
  // name.
  Data::ApplyAbTest(data, *_staticData);
  _logger->Info("applied AB test data time: " + Round(stopwatch.Ms()) + " [ms]");
}

void Storage::Cleanup() {
  StaticDataInstaller::Uninstall(*_logger);
}

std::string Storage::ParsingTimes() {
  // The command has no instance, so it looks up the registered service. The cast gives null if
  // another class provides that service.
  auto* storage =
      Services::Initialized() ? dynamic_cast<Storage*>(Services::Core()->TryGetService<IStaticDataStorage>()) : nullptr;
  return storage != nullptr && storage->_staticData ? storage->_staticData->ParsingTimes() : "<service_not_found>";
}

COMMANDS("static_data.") {
  Command("parsing_times", &Storage::ParsingTimes, "gets data of all static data parsing duration");
}

}  // namespace Halvik::Data
