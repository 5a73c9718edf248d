/*
 * Carries the event's id from the home icon to the popup, which looks the event up by it.
 */
#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct ExchangeEventPopupConfig : PanelConfig {
  explicit ExchangeEventPopupConfig(std::uint64_t exchangeEventId) : ExchangeEventId(exchangeEventId) {}

  std::uint64_t ExchangeEventId;
};

}  // namespace Zemlo
