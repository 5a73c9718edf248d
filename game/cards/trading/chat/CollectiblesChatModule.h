/*
 * Declares the chat module for cards and the controller of its tab. The module owns both the
 * controller and the cached config, and decides by a config's type whether a tab belongs to it.
 * The controller turns the greeting off and reports the tab as already seen, so those parts of the
 * base interface have nothing to track here.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <utility>

#include "game/chat/logic/ChatModule.h"
#include "game/chat/logic/ChatTabControllerBase.h"

namespace Zemlo {

// The channel in which the members of a guild ask for cards.
class CollectiblesChatTabController final : public ChatTabControllerBase {
 public:
  bool SayHelloIsEnabled() const override { return false; }
  void Init() override {}
  void AddCustomParams(NetworkMessage& message) override;
  void MarkChatTabAsSeen() override {}
  bool DidSeeChatTab() override { return true; }
  bool DidSayHello() override { return true; }
  void MarkHelloAsSaid() override {}
  void UpdateSayHello() override {}
  Entry GetLastMessageForPreview() override { return GetLastMessageOrNews(); }

 private:
  ChatChannel Channel() const override { return {ChatChannel::Kinds::Collectibles}; }
  std::optional<std::int64_t> ReadMarkKey() const override { return -1; }
};

// Also shows the sets of cards that players share in any channel.
class CollectiblesChatModule : public ChatModule {
 public:
  Ref<SceneObject> GetCustomChatSlot(const ChatEntry& entry) override;
  Configs GetTabConfigs() override { return GetAll(); }
  Configs GetAll() override;
  IChatTabController* CreateControllerForTab(const ChatConfig& config) override;
  std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& writing) override;
  // Compares the type, not the pointer, so a config handed out before ClearCache is still
  // accepted.
  bool IsValid(const ChatConfig& config) const override {
    return dynamic_cast<const CollectiblesChatConfig*>(&config) != nullptr;
  }
  void ClearCache() override { _config.reset(); }
  void DownloadInfoForMessages(const Entries& messages, bool initialSetup) override;

 private:
  friend struct CollectiblesChatModuleType;

  Ref<SceneObject> _sharedSetSlot;

  std::shared_ptr<const CollectiblesChatConfig> _config;
  // CreateControllerForTab returns a pointer to this member, so tabs share one controller, and the
  // pointer must not be used after the module is gone.
  CollectiblesChatTabController _tabController;
  std::set<std::pair<std::uint64_t, std::int64_t>> _requested;  // sets by player, since a tab was last opened
};

}  // namespace Zemlo
