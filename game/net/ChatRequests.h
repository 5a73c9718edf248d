#pragma once

#include "game/net/Request.h"

// The channel that a request belongs to adds its own parameters.

namespace Zemlo::Messages {

// From a message on, or all there is.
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

// A line, or a thing of the game that is shown to the others.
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

// For developers: without a group, and so without a login.
struct ChatMessage : NetworkMessage {
  explicit ChatMessage(const std::string& message);
};
struct ChatMultiTestMessage : NetworkMessage {
  explicit ChatMultiTestMessage(const std::string& message);
};

}  // namespace Zemlo::Messages
