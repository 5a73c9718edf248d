#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "game/chat/logic/ChatModule.h"
#include "game/chat/logic/private_chat/PrivateChatConfig.h"

namespace Halvik {
class GamePanelBase;
}

namespace Zemlo {

class PrivateChatTabController;

// Serves the private channels. A channel has a tab while it is recent, the player has written in it and neither side
// has banned the other. One that the player opens otherwise is temporary: it has a tab until the chat panel closes.
class PrivateChatModule : public ChatModule {
 public:
  PrivateChatModule();
  ~PrivateChatModule() override;

  Configs GetTabConfigs() override;
  Configs GetAll() override;  // newest first
  IChatTabController* CreateControllerForTab(const ChatConfig& config) override;
  std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& writing) override;
  void AddTemporaryChat(const Config& config) override;
  bool IsValid(const ChatConfig& config) const override;
  void ClearCache() override;

  // Takes the tab away until a newer message arrives.
  void MarkAsBannedBy(std::int64_t playerId);

 private:
  using Channel = std::shared_ptr<PrivateChatConfig>;

  const std::vector<Channel>& UpdateChannels();
  Channel Find(std::int64_t playerId) const;
  Channel Obtain(std::int64_t playerId);
  void ReadLiveChat();
  void ReadSummary();
  bool IsTemporaryChat(std::int64_t playerId) const;
  bool ShouldHaveTab(const PrivateChatConfig& channel);

  void OnPanelClosed(GamePanelBase& panel);
  void RemoveTemporaryPrivateChats();
  void Remove(std::int64_t playerId);

  std::vector<Channel> _configs;
  std::map<std::int64_t, std::unique_ptr<PrivateChatTabController>> _controllers;
  std::vector<std::int64_t> _temporaryPrivateChats;
};

}  // namespace Zemlo
