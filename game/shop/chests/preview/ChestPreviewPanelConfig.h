/*
 * Carries one shared SeasonChest to the preview panel; without an argument the pointer stays null.
 */
#pragma once

#include <memory>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

class SeasonChest;

struct ChestPreviewPanelConfig : PanelConfig {
  explicit ChestPreviewPanelConfig(std::shared_ptr<SeasonChest> chest = {}) : Chest(std::move(chest)) {}

  std::shared_ptr<SeasonChest> Chest;
};

}  // namespace Zemlo
