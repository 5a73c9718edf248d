/*
 * Builds the chat messages. Sharing a game object runs through a chain of constructors: the one
 * for the object delegates to the private Share one, which delegates to the text one, so msg and
 * share_info precede the object's own ids. The two developer messages stay outside this chain and
 * derive straight from NetworkMessage.
 */
#include "game/net/ChatRequests.h"

#include "framework/core/ServiceLocator.h"

namespace Zemlo::Messages {

GuildAddChatMessage::GuildAddChatMessage(const std::string& message,
                                         const std::optional<std::vector<std::int64_t>>& mentionTags)
    : LoggedMessage("chat/addchat") {
  Add("msg", message);
  // Without tags the field is omitted, which the sharing constructors rely on.
  if (mentionTags) AddList("mention_tags", *mentionTags);
}

// Still adds msg, with an empty text. Sharing battle 7 thus gives msg, then share_info "battle",
// then share_battle_id 7.
GuildAddChatMessage::GuildAddChatMessage(Share share) : GuildAddChatMessage(std::string()) {
  Add("share_info", share.Kind);
}

GuildAddChatMessage::GuildAddChatMessage(const ShareBattleLineInfo& share) : GuildAddChatMessage(Share{"line"}) {
  Add("share_battle_id", share.BattleId);
  Add("share_guild2_id", share.OtherGuildId);
  Add("share_line_no", share.LineNo);
}

GuildAddChatMessage::GuildAddChatMessage(const ShareCritInfo& share) : GuildAddChatMessage(Share{"crit"}) {
  Add("share_battle_id", share.BattleId);
  Add("share_guild2_id", share.OtherGuildId);
  Add("share_line_no", share.LineNo);
  // Without a name and shields, a crit share differs from a line share only in its kind.
  AddIfGiven("share_name", share.Name);
  AddIfGiven("share_shields", share.Shields);
}

GuildAddChatMessage::GuildAddChatMessage(const SharePlayerInfo& share) : GuildAddChatMessage(Share{"player"}) {
  Add("share_player_id", share.PlayerId);
}

GuildAddChatMessage::GuildAddChatMessage(const ShareGuildInfo& share) : GuildAddChatMessage(Share{"guild"}) {
  Add("share_guild2_id", share.GuildId);
}

GuildAddChatMessage::GuildAddChatMessage(const ShareBattleInfo& share) : GuildAddChatMessage(Share{"battle"}) {
  Add("share_battle_id", share.BattleId);
}

GuildAddChatMessage::GuildAddChatMessage(const ShareDeckInfo& share) : GuildAddChatMessage(Share{"deck"}) {
  Add("share_deck_id", share.DeckId);
}

ChatMessage::ChatMessage(const std::string& message) : NetworkMessage("", "chat") {
  // Before the services are initialized the device name stays empty, so "hello" is sent as ":
  // hello".
  std::string device = Services::Initialized() ? Services::Core()->DeviceInfo->Name() : "";
  Add("msg", device + ": " + message);
}

ChatMultiTestMessage::ChatMultiTestMessage(const std::string& message) : NetworkMessage("", "chatmultitest") {
  Add("msg", message);
}

}  // namespace Zemlo::Messages
