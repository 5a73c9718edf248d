#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// For PanelType::Hero and PanelType::HeroPreview.
struct HeroPanelConfig : PanelConfig {
  explicit HeroPanelConfig(std::int64_t heroId) : HeroId(heroId) {}

  std::int64_t HeroId;  // player id
};

}  // namespace Zemlo
