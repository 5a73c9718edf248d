#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "engine/math/Vector2.h"
#include "framework/ui/panels/PanelSettings.h"

namespace Parts {

// For RaidPanel, RaidWinPanel and RaidLosePanel. The action is called exactly once, however the panel ends, with the
// screen position that the winnings fly from.
struct RaidPanelConfig : PanelConfig {
  std::function<void(std::optional<Vector2> animationStart)> OnFinishAction;
  std::int64_t SoftCurrencyStolen = 0;  // for the end of a raid
};

}  // namespace Parts
