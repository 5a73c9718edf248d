#pragma once

#include <cstdint>
#include <memory>

#include "game/chat/logic/ChatOutbox.h"

namespace Zemlo {

class ChatConfig;
class ChatEntry;
class TranslatedChatEntry;

// What a message slot shows.
struct ChatSlotConfig {
  std::shared_ptr<const ChatConfig> Config;  // the channel
  std::shared_ptr<ChatEntry> Entry;          // may be null
  std::shared_ptr<Zemlo::TranslatedChatEntry> TranslatedChatEntry;
  std::int64_t MyGuildId = 0;
  ChatOutbox::Message Outgoing;  // set until the server has confirmed the message
  bool IsFollowUp = false;       // continues the previous message of the same sender
};

// For a message as the player sees it, with its translation if there is one. The entry may be null.
std::shared_ptr<ChatSlotConfig> MakeChatSlotConfig(std::shared_ptr<const ChatConfig> channel,
                                                   std::shared_ptr<ChatEntry> entry);

}  // namespace Zemlo
