#pragma once

#include <cstdint>
#include <memory>

namespace Zemlo {

struct CollectiblesSettings {
  std::int32_t ChatTabIndex = 5;

  // Logs an error and returns null if the settings are missing.
  static std::shared_ptr<const CollectiblesSettings> Get();
};

}  // namespace Zemlo
