#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/model/chat/ChatConfig.h"

namespace Zemlo {

// The private channel with another player. All times are server seconds.
class PrivateChatConfig : public ChatConfig {
 public:
  explicit PrivateChatConfig(std::int64_t playerId) : PlayerId(playerId) {}

  std::string Key() const override { return "private_chat_" + std::to_string(PlayerId); }

  // The time of the newest message, which orders the channels.
  std::int64_t LastMessageTimestamp() const { return TemporaryMessageTimestamp.value_or(_lastMessageTimestamp); }
  void SetLastMessageTimestamp(std::int64_t timestamp) { _lastMessageTimestamp = timestamp; }

  const std::int64_t PlayerId;
  std::optional<std::int64_t> TemporaryMessageTimestamp;  // moves a temporary or pinned channel to the top
  bool IsTemporary = false;                               // unknown until the player opened it
  std::optional<std::int64_t> BannedTimestamp;            // when the other player turned out to have banned this one

 private:
  std::int64_t _lastMessageTimestamp = 0;
};

}  // namespace Zemlo
