/*
 * Bundles a channel, one of its entries, the entry's translation and the player's guild id into a
 * new config for a slot.
 */
#include "game/chat/panels/messages/ChatSlotConfig.h"

#include "game/model/Live.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"

namespace Zemlo {

std::shared_ptr<ChatSlotConfig> MakeChatSlotConfig(std::shared_ptr<const ChatConfig> channel,
                                                   std::shared_ptr<ChatEntry> entry) {
  const auto& translations = Live().TranslatedChat;
  auto config = std::make_shared<ChatSlotConfig>();
  config->Config = std::move(channel);
  config->Entry = std::move(entry);
  // Reads the entry back from the config, because the parameter has been moved from and is null by
  // now.
  if (translations) config->TranslatedChatEntry = translations->GetTranslated(config->Entry.get());
  config->MyGuildId = MyGuildId();
  return config;
}

}  // namespace Zemlo
