/*
 * Declares the chat channels between guilds, as pairs of a module, which lists channels, and a
 * controller, which serves one of them. The own guild has a single channel, so its module holds
 * the controller as a member. Other guilds come and go, so their module keeps a list of configs
 * and a map of controllers that it creates on request. Both modules show a tab for each channel
 * they list, and recognise their own configs by type.
 */
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "game/chat/logic/ChatModule.h"
#include "game/chat/logic/ChatTabControllerBase.h"

namespace Zemlo {

// The channel of the player's own guild.
class MyGuildChatTabController final : public ChatTabControllerBase {
 public:
  void AddCustomParams(NetworkMessage& /*message*/) override {}
  void MarkChatTabAsSeen() override {}
  // This channel counts as seen from the start, which is why MarkChatTabAsSeen has nothing to
  // store.
  bool DidSeeChatTab() override { return true; }
  bool DidSayHello() override;
  void MarkHelloAsSaid() override;

 private:
  ChatChannel Channel() const override { return {ChatChannel::Kinds::MyGuild}; }
  // Key 0 cannot collide with the mark of another guild or player, because ChatTabControllerById
  // keeps no mark for id 0.
  std::optional<std::int64_t> ReadMarkKey() const override { return 0; }
};

class MyGuildChatModule : public ChatModule {
 public:
  Configs GetTabConfigs() override { return GetAll(); }
  Configs GetAll() override;
  // Any config gets the same controller. It lives as long as the module and outlasts ClearCache.
  IChatTabController* CreateControllerForTab(const ChatConfig& /*config*/) override { return &_tabController; }
  std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& writing) override;
  bool IsValid(const ChatConfig& config) const override {
    return dynamic_cast<const MyChatConfig*>(&config) != nullptr;
  }
  // Whoever still holds the old config keeps it alive; the next GetAll makes a new one.
  void ClearCache() override { _config.reset(); }

 private:
  std::shared_ptr<const MyChatConfig> _config;
  MyGuildChatTabController _tabController;
};

// A channel shared with the opponent of a season battle.
class CrossGuildChatTabController final : public ChatTabControllerById {
 public:
  // The other guild's id serves as request parameter, as key of the stored marks and as part of
  // the channel.
  explicit CrossGuildChatTabController(std::int64_t otherGuildId)
      : ChatTabControllerById(otherGuildId, "guild2_id",
                              {&LocalDataManager::SaidGuildChatHello, &LocalDataManager::SeenGuildChatWelcome}) {}

 private:
  ChatChannel Channel() const override { return {ChatChannel::Kinds::OtherGuild, Id()}; }
};

// The channels of ended battles stay until the next start or login.
class CrossGuildChatModule : public ChatModule {
 public:
  Configs GetTabConfigs() override { return GetAll(); }
  Configs GetAll() override;
  IChatTabController* CreateControllerForTab(const ChatConfig& config) override;
  std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& writing) override;
  bool IsValid(const ChatConfig& config) const override {
    return dynamic_cast<const ChatWithOtherGuildConfig*>(&config) != nullptr;
  }
  void ClearCache() override;

 private:
  // In the order in which the guilds were first seen, each guild once.
  std::vector<std::shared_ptr<const ChatWithOtherGuildConfig>> _configs;
  // By the other guild's id. Callers get raw pointers into this map, so they must not keep them
  // beyond ClearCache.
  std::map<std::int64_t, std::unique_ptr<IChatTabController>> _controllers;
};

}  // namespace Zemlo
