/*
 * Selects the chat channel to show. The channel is shared as const, so it cannot be changed
 * through this config.
 */
#pragma once

#include <memory>

#include "framework/ui/panels/PanelSettings.h"
#include "game/model/chat/ChatConfig.h"

namespace Zemlo {

struct GuildChatPanelConfig : PanelConfig {
  explicit GuildChatPanelConfig(std::shared_ptr<const ChatConfig> tab) : CurrentTab(std::move(tab)) {}

  std::shared_ptr<const ChatConfig> CurrentTab;  // the channel to open
};

}  // namespace Zemlo
