#pragma once

#include <map>
#include <set>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "game/chat/logic/ChatModule.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/chat/ChatEntry.h"

namespace Zemlo {

class BattleLog;
class Chat;
class Player;
class PrivateChats;
class TranslatedChat;
struct PlayerBannedEvent;

// The chat service. It answers every question through the first of its modules that accepts the channel, so a module
// for a derived channel description stands before the one for its base.
class ChatController : public RefreshedAfter<Component, Chat, PrivateChats, TranslatedChat, BattleLog,
                                             ChatReadMessagesEventData, ChatSeenEventData, PlayerBannedEvent>,
                       public IChatController,
                       public IEventListener<GameStateEventData>,
                       public IEventListener<Player> {
 public:
  Configs GetChats() override;
  Configs GetAllChats() override;
  IChatTabController* GetControllerForTab(const ChatConfig& config) override;
  Ref<SceneObject> GetChatTabTemplate(const ChatConfig& config) override;
  Ref<SceneObject> GetChatTabButtonTemplate(const ChatConfig& config) override;
  Ref<SceneObject> GetChatsListSlotTemplate(const ChatConfig& config) override;
  Ref<SceneObject> GetCustomChatSlot(const ChatEntry& entry) override;
  std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& notice) override;
  void AddTemporaryChat(Config config) override;
  Shared SharePlayerInfo(std::int64_t playerId, const ChatConfig& config) override;
  Shared ShareGuildInfo(std::int64_t guildId, const ChatConfig& config) override;
  Shared ShareBattleInfo(std::int64_t battleId, const ChatConfig& config) override;
  Shared ShareDeckInfo(std::uint64_t deckId, const ChatConfig& config) override;
  void DownloadInfoForMessages(const std::vector<std::shared_ptr<ChatEntry>>& messages, bool initialSetup) override;
  bool IsSomethingNew(bool all) override;
  std::int32_t GetAnyUnreadMessagesCount(bool all) override;

  void Refresh() override;  // tells the views that channels have changed
  using ListeningWhileEnabled::OnEvent;
  void OnEvent(GameStateEventData& state) override;
  void OnEvent(Player& player) override;

 protected:
  void Awake() override;

 private:
  friend struct ChatControllerType;

  // The existing modules, in order.
  std::vector<ChatModule*> Modules() const;
  ChatModule* ModuleOf(const ChatConfig& config) const;
  void ClearCache();

  std::vector<Ref<ChatModule>> _modules;
  std::int64_t _guildId = 0;
  std::map<ChatMessageType, std::set<std::int64_t>> _requested;  // by kind of share; since a tab was last opened
};

}  // namespace Zemlo
