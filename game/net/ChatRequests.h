#pragma once

#include "game/net/Request.h"

// The channel's controller adds its own parameters to these requests.

namespace Zemlo::Messages {

// Requests messages starting from the given one, or all messages.
struct GuildGetChatMessage : Request<"chat/getchat", TextIfGiven<"from_line_id">> {
  using Request::Request;
};
struct GuildReportWritingChat : Request<"chat/reportwritingchat"> {};
struct GuildTranslateChatMessage : Request<"chat/translatechat", UnsignedDigits<"msg_id">> {
  using Request::Request;
};
struct ChatLikeMessage : Request<"chat/likechat", UnsignedDigits<"msg_id">, Number<"vote">> {
  using Request::Request;
};
struct PinChatMessage : Request<"guild/pinchat", UnsignedDigits<"msg_id">, Flag<"pin">> {
  using Request::Request;
};

struct ShareBattleLineInfo {
  std::int64_t BattleId, OtherGuildId;
  std::int32_t LineNo;
};
struct ShareCritInfo {
  std::int64_t BattleId, OtherGuildId;
  std::int32_t LineNo;
  std::optional<std::string> Name;
  std::optional<std::int32_t> Shields;
};
struct SharePlayerInfo {
  std::int64_t PlayerId;
};
struct ShareGuildInfo {
  std::int64_t GuildId;
};
struct ShareBattleInfo {
  std::int64_t BattleId;
};
struct ShareDeckInfo {
  std::uint64_t DeckId;
};

// Posts a text message or shares a game object.
struct GuildAddChatMessage : LoggedMessage {
  explicit GuildAddChatMessage(const std::string& message,
                               const std::optional<std::vector<std::int64_t>>& mentionTags = {});
  explicit GuildAddChatMessage(const ShareBattleLineInfo& share);
  explicit GuildAddChatMessage(const ShareCritInfo& share);
  explicit GuildAddChatMessage(const SharePlayerInfo& share);
  explicit GuildAddChatMessage(const ShareGuildInfo& share);
  explicit GuildAddChatMessage(const ShareBattleInfo& share);
  explicit GuildAddChatMessage(const ShareDeckInfo& share);

 private:
  struct Share {
    std::string_view Kind;
  };
  explicit GuildAddChatMessage(Share share);
};

// For developers. Has no message group, so it needs no login.
struct ChatMessage : NetworkMessage {
  explicit ChatMessage(const std::string& message);
};
struct ChatMultiTestMessage : NetworkMessage {
  explicit ChatMultiTestMessage(const std::string& message);
};

}  // namespace Zemlo::Messages
