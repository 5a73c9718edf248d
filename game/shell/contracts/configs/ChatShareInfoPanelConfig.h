#pragma once

#include <functional>
#include <memory>

#include "framework/ui/panels/PanelSettings.h"
#include "game/flow/chat/IChatController.h"
#include "game/model/chat/ChatConfig.h"

namespace Zemlo {

// Lets the player choose the channel in which something is shared.
struct ChatShareInfoPanelConfig : PanelConfig {
  std::function<bool(IChatTabController& tab, const ChatConfig& channel)> ShouldChatTabEnabled;
  std::function<void(std::shared_ptr<const ChatConfig> channel)> ShareAction;
};

}  // namespace Zemlo
