#pragma once

#include <functional>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct UseAttackPointsPanelConfig : PanelConfig {
  explicit UseAttackPointsPanelConfig(std::function<void()> useGiftAction) : UseGiftAction(std::move(useGiftAction)) {}

  std::function<void()> UseGiftAction;
};

}  // namespace Zemlo
