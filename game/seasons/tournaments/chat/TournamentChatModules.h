#pragma once

#include "game/chat/logic/ChatModule.h"
#include "game/chat/logic/ChatTabControllerBase.h"

namespace Zemlo {

// The channel of a national team in a continental tournament.
class NationalTournamentChatTabController final : public ChatTabControllerById {
 public:
  explicit NationalTournamentChatTabController(std::int64_t chatKey)
      : ChatTabControllerById(
            chatKey, "tournament_key",
            {&LocalDataManager::SaidTournamentChatHello, &LocalDataManager::SeenTournamentChatWelcome}) {}

  Entry GetLastMessageForPreview() override { return GetLastMessageOrNews(); }

 private:
  ChatChannel Channel() const override { return {ChatChannel::Kinds::Tournament, Id()}; }
};

// Exists while the player takes part in a continental tournament.
class NationalTournamentChatModule : public ChatModule {
 public:
  Configs GetTabConfigs() override { return GetAll(); }
  Configs GetAll() override;
  IChatTabController* CreateControllerForTab(const ChatConfig& config) override;
  std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& writing) override;
  bool IsValid(const ChatConfig& config) const override {
    return dynamic_cast<const NationalTournamentChatConfig*>(&config) != nullptr;
  }
  void ClearCache() override;

 private:
  void Refresh();  // follows the player's chat key

  std::shared_ptr<const NationalTournamentChatConfig> _config;
  std::unique_ptr<IChatTabController> _tabController;
};

}  // namespace Zemlo
