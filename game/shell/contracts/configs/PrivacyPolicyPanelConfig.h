#pragma once

#include <functional>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct PrivacyPolicyPanelConfig : PanelConfig {
  explicit PrivacyPolicyPanelConfig(std::function<void()> onConfirm = {}) : OnConfirm(std::move(onConfirm)) {}

  std::function<void()> OnConfirm;  // runs when the player has accepted the policy
};

}  // namespace Zemlo
