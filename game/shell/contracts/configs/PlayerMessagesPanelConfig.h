#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct PlayerMessagesPanelConfig : PanelConfig {
  explicit PlayerMessagesPanelConfig(std::int64_t messageId = 0, std::function<void()> onClose = {})
      : MessageId(messageId), OnClose(std::move(onClose)) {}

  std::int64_t MessageId;  // the message to scroll to, 0 for none
  std::function<void()> OnClose;
};

}  // namespace Zemlo
