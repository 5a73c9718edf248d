/*
 * Carries one chest id in a panel's settings, which can't be created without it.
 */
#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct SelectDuplicatesForExchangePanelConfig : PanelConfig {
  explicit SelectDuplicatesForExchangePanelConfig(std::int64_t chestId) : ChestId(chestId) {}

  std::int64_t ChestId;
};

}  // namespace Zemlo
