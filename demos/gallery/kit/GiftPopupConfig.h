/*
 * Carries the receiver, the price and an optional purchase callback to the gift popup.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "framework/ui/panels/PanelSettings.h"

namespace Halvik {

struct GiftPopupConfig : PanelConfig {
  std::string Receiver;
  std::int64_t Price = 0;
  std::function<void()> OnBought;
};

}  // namespace Halvik
