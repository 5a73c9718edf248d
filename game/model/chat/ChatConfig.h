#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Ref.h"

namespace Engine {
class SceneObject;
}

namespace Zemlo {

// Identifies a chat channel. Configs with equal keys refer to the same channel.
class ChatConfig {
 public:
  virtual ~ChatConfig() = default;
  virtual std::string Key() const { return {}; }
};

// The channel of the player's guild.
class MyChatConfig : public ChatConfig {
 public:
  std::string Key() const override { return "my_guild"; }
  mutable Ref<SceneObject> PinnedChatSlot;  // in the shown list; set by the chat tab
};

class EventChatConfig : public ChatConfig {
 public:
  explicit EventChatConfig(std::int64_t eventId) : EventId(eventId) {}
  std::string Key() const override { return "event_" + std::to_string(EventId); }
  const std::int64_t EventId;
};

class ChatWithOtherGuildConfig : public ChatConfig {
 public:
  explicit ChatWithOtherGuildConfig(std::int64_t otherGuildId) : OtherGuildId(otherGuildId) {}
  std::string Key() const override { return "cross_guild_" + std::to_string(OtherGuildId); }
  const std::int64_t OtherGuildId;
};

class TournamentChatConfig : public ChatWithOtherGuildConfig {
 public:
  using ChatWithOtherGuildConfig::ChatWithOtherGuildConfig;
};

class NationalTournamentChatConfig : public ChatConfig {
 public:
  explicit NationalTournamentChatConfig(std::int64_t chatKey) : ChatKey(chatKey) {}
  std::string Key() const override { return "national_tournament"; }
  const std::int64_t ChatKey;
};

class CollectiblesChatConfig : public ChatConfig {
 public:
  std::string Key() const override { return "collectibles"; }
};

namespace ChatConfigExtensions {

// Returns the id of the other guild, 0 for the player's own guild, or nullopt for non-guild channels.
inline std::optional<std::int64_t> GuildId(const ChatConfig* config) {
  if (dynamic_cast<const MyChatConfig*>(config) != nullptr) return 0;
  const auto* other = dynamic_cast<const ChatWithOtherGuildConfig*>(config);
  return other == nullptr ? std::nullopt : std::optional(other->OtherGuildId);
}

}  // namespace ChatConfigExtensions
}  // namespace Zemlo
