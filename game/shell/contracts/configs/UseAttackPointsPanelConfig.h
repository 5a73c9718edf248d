/*
 * Carries a point count and a callback to the panel it configures; the constructor requires both,
 * though the callback may be empty.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct UseAttackPointsPanelConfig : PanelConfig {
  UseAttackPointsPanelConfig(std::int64_t points, std::function<void()> useGiftAction)
      : Points(points), UseGiftAction(std::move(useGiftAction)) {}

  std::int64_t Points;
  std::function<void()> UseGiftAction;
};

}  // namespace Zemlo
