#pragma once

#include <cstdint>

#include "game/shell/contracts/configs/HomePopupConfig.h"

namespace Zemlo {

struct PlayerMessagesPanelConfig : HomePopupConfig {
  explicit PlayerMessagesPanelConfig(std::int64_t messageId = 0, std::function<void()> onClose = {})
      : HomePopupConfig(std::move(onClose)), MessageId(messageId) {}

  std::int64_t MessageId;  // the message to open, 0 for none
};

}  // namespace Zemlo
