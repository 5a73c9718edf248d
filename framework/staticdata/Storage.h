#pragma once

#include <memory>
#include <string>

#include "framework/core/ILogger.h"
#include "framework/staticdata/IStaticDataStorage.h"
#include "framework/staticdata/StaticData.h"

namespace Halvik::Data {

class Storage : public IStaticDataStorage, public Tracked {
 public:
  // Creates the storage and registers it as a service.
  static std::shared_ptr<Storage> Create(std::shared_ptr<StaticData> staticData);

  Promise<> Initialize() override;
  void Save(std::string_view data) override;
  void ApplyAbTest(std::string_view data) override;

  // Removes the configuration from the device. The next start reinstalls it.
  void Cleanup();

  // Returns a debug report of loading and parsing times.
  static std::string ParsingTimes();

 private:
  explicit Storage(std::shared_ptr<StaticData> staticData) : _staticData(std::move(staticData)) {}
  void OnApplicationQuit() { _staticData = nullptr; }

  const std::shared_ptr<ILogger> _logger = LoggerFor("STATIC_DATA")->GetWrapper("STORAGE");
  std::shared_ptr<StaticData> _staticData;
};

}  // namespace Halvik::Data
