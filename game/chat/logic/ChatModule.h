#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "game/flow/chat/IChatController.h"
#include "game/model/chat/ChatConfig.h"

namespace Zemlo {

// Serves one kind of chat channels: knows which exist, which views show them, and who types in them. Features add their
// own kinds as modules of the chat controller.
class ChatModule : public Component {
 public:
  using Config = IChatController::Config;
  using Configs = IChatController::Configs;
  using Entries = IChatTabController::Entries;

  virtual Ref<SceneObject> GetCustomChatSlot(const ChatEntry& /*entry*/) { return {}; }
  virtual Configs GetTabConfigs() = 0;  // those with a tab in the chat panel
  virtual Configs GetAll() = 0;
  // Returns the channel's controller, which is kept until the cache is cleared, or null for a channel of another kind.
  virtual IChatTabController* CreateControllerForTab(const ChatConfig& config) = 0;
  // Nullopt if the notice belongs to another kind.
  virtual std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& writing) = 0;
  // Keeps a channel among the tabs until the chat panel closes.
  virtual void AddTemporaryChat(const Config& /*config*/) {}
  virtual bool IsValid(const ChatConfig& config) const = 0;
  virtual void ClearCache() = 0;
  // Requests data that the messages refer to. `initialSetup` is set when a tab has just been opened.
  virtual void DownloadInfoForMessages(const Entries& /*messages*/, bool /*initialSetup*/) {}

  bool IsSomethingNew(bool all);
  std::int32_t GetAnyUnreadMessagesCount(bool all);

  const Ref<SceneObject>& ChatTabTemplate() const { return _chatTabTemplate; }
  const Ref<SceneObject>& ButtonTemplate() const { return _buttonTemplate; }
  const Ref<SceneObject>& ListSlotTemplate() const { return _listSlotTemplate; }

 protected:
  static PlayerIsTyping TypingIn(const ChatConfig& config, const ChatWriting& writing);

 private:
  friend struct ChatModuleType;

  Ref<SceneObject> _chatTabTemplate;
  Ref<SceneObject> _buttonTemplate;
  Ref<SceneObject> _listSlotTemplate;
};

}  // namespace Zemlo
