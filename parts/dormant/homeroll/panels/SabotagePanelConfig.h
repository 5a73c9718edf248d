#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/math/Vector2.h"
#include "framework/ui/panels/PanelSettings.h"
#include "parts/dormant/homeroll/model/Sabotage.h"

namespace Parts {

// Exactly one of the actions is called, however the panel ends.
struct SabotagePanelConfig : PanelConfig {
  // Gets the screen position of the chosen slot.
  std::function<void(std::optional<Vector2> animationStart, std::shared_ptr<const SabotageResult> result)>
      SuccessAction;
  std::function<void()> FailedAction;  // nothing was sabotaged
};

}  // namespace Parts
