#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/core/files/LocalDataSetting.h"

namespace Parts {

// What the home roll keeps on the device.
class HomeRollLocalData {
 public:
  explicit HomeRollLocalData(ServiceLocator& services)
      : MultiplierIndex(JsonFileLocalDataStorage::Create(services, "HomeRollData", "home_roll.dat"), "Multiplier", 1) {}

  LocalDataSetting<std::int32_t> MultiplierIndex;
};

}  // namespace Parts
