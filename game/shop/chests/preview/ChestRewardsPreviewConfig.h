/*
 * Carries the StaticChest whose contents are listed; ChestRewardsPreview replaces a null one with
 * a default-constructed chest.
 */
#pragma once

#include <memory>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

class StaticChest;

struct ChestRewardsPreviewConfig : PanelConfig {
  explicit ChestRewardsPreviewConfig(std::shared_ptr<StaticChest> chest = {}) : Chest(std::move(chest)) {}

  std::shared_ptr<StaticChest> Chest;
};

}  // namespace Zemlo
