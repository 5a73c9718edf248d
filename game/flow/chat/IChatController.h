#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventData.h"

namespace Engine {
class SceneObject;
}
namespace Halvik {
class NetworkMessage;
}

namespace Zemlo {

class ChatConfig;
class ChatEntry;
class ChatWriting;

enum class ChatMessageStatus {
  None,  // the message was empty
  Ok,
  Blocked,  // the recipient has blocked the sender
};

// A typing notification.
struct PlayerIsTyping {
  std::string KeyTab;  // channel key
  std::int64_t Id = 0;
  std::int64_t Timestamp = 0;  // server time when received
};

// An open chat channel: selects its messages and tracks what the player has read.
class IChatTabController : public Tracked {
 public:
  using Entry = std::shared_ptr<ChatEntry>;
  using Entries = std::vector<Entry>;

  virtual ~IChatTabController() = default;
  virtual bool SayHelloIsEnabled() const = 0;
  virtual bool IsLoading() const = 0;
  virtual void Init() = 0;
  virtual void AddCustomParams(NetworkMessage& message) = 0;  // addresses the request to this channel
  virtual Entries GetAll() = 0;
  virtual Entries Get(std::int32_t count) = 0;
  virtual void MarkChatTabAsSeen() = 0;
  virtual bool DidSeeChatTab() = 0;
  // True if somebody has written in a channel that the player has never opened.
  bool IsUnseen() { return !DidSeeChatTab() && GetLastMessage(); }
  virtual void MarkLastMessageRead() = 0;
  virtual std::optional<std::uint64_t> GetLastReadMessageTimestamp() = 0;
  virtual Entry GetLastMessage() = 0;
  virtual Entry GetLastMessageForPreview() = 0;
  virtual std::int32_t GetUnreadMessagesCount() = 0;
  virtual std::int32_t GetMessagesCount() = 0;
  virtual bool DidSayHello() = 0;
  virtual void MarkHelloAsSaid() = 0;
  virtual void UpdateSayHello() = 0;
};

// The messages of some channels have changed, or what the player has seen of them. Raised at most once a frame.
struct ChatChannelsChangedEventData : IEventData {};

// Manages all chat channels.
class IChatController : public ICustomService {
 public:
  using Config = std::shared_ptr<const ChatConfig>;
  using Configs = std::vector<Config>;
  using Shared = Promise<ChatMessageStatus>;  // see ChatActions

  virtual Configs GetChats() = 0;
  virtual Configs GetAllChats() = 0;
  virtual IChatTabController* GetControllerForTab(const ChatConfig& config) = 0;
  virtual Ref<SceneObject> GetChatTabTemplate(const ChatConfig& config) = 0;
  virtual Ref<SceneObject> GetChatTabButtonTemplate(const ChatConfig& config) = 0;
  virtual Ref<SceneObject> GetChatsListSlotTemplate(const ChatConfig& config) = 0;
  virtual Ref<SceneObject> GetCustomChatSlot(const ChatEntry& entry) = 0;
  // Nullopt if no channel matches.
  virtual std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& notice) = 0;
  virtual void AddTemporaryChat(Config config) = 0;
  virtual Shared SharePlayerInfo(std::int64_t playerId, const ChatConfig& config) = 0;
  virtual Shared ShareGuildInfo(std::int64_t guildId, const ChatConfig& config) = 0;
  virtual Shared ShareBattleInfo(std::int64_t battleId, const ChatConfig& config) = 0;
  virtual Shared ShareDeckInfo(std::uint64_t deckId, const ChatConfig& config) = 0;
  virtual void DownloadInfoForMessages(const std::vector<std::shared_ptr<ChatEntry>>& messages, bool initialSetup) = 0;
  virtual bool IsSomethingNew(bool all) = 0;
  virtual std::int32_t GetAnyUnreadMessagesCount(bool all) = 0;
};

}  // namespace Zemlo
