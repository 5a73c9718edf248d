#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/chat/panels/messages/ChatSlotBase.h"

namespace Halvik {
class ScrollRectEx;
}

namespace Zemlo {

class ChatSlots;
class PullScrollBehaviour;

// The messages of one channel, newest at the bottom.
class ChatTab : public Component {
 public:
  void Setup(IChatTabController* controller, std::shared_ptr<const ChatConfig> config);
  // `initialSetup` starts again with the newest messages.
  void RefreshChat(bool initialSetup);
  void SendChatMessage(const std::string& message, std::vector<std::int64_t> mentionTags);
  void ShowLastMessage();
  void CloseAllMenus();
  void Open();
  // The player sees the channel again after a popup has covered it. The list keeps its place.
  void Return();
  // Runs whenever the player no longer sees the channel.
  void Leave();
  void LoadMissedMessages();

  bool IsMyGuild() const { return _isMyGuild; }
  const std::shared_ptr<const ChatConfig>& Config() const { return _chatConfig; }

 protected:
  void OnEnable() override { Open(); }
  void OnDisable() override { Leave(); }
  void OnRectChanged() override;

 private:
  friend struct ChatTabType;

  static constexpr std::int32_t START_MESSAGES_COUNT = 20;
  static constexpr std::int32_t PULL_MESSAGES_COUNT = 10;
  static constexpr std::int32_t MIN_MESSAGES_COUNT = 10;

  // A message on the screen. Keeps its place while the list changes.
  struct Held {
    std::uint64_t Message = 0;
    float Top = 0;  // in screen pixels
  };

  // The player reads each message as it arrives, so only earlier ones can be new.
  struct Visit {
    std::optional<std::uint64_t> Read;  // the last message that had been read; null if the channel was never read
    std::uint64_t Came = 0;             // when the player came or the connection returned
    bool IsMarked = false;              // the marker of new messages has appeared
  };

  void BeginVisit();
  Sequence ScrollToNewMessages();
  bool IsAtEnd() const;
  Held FindHeld() const;
  void Restore(const Held& held);
  void ShowSlots(bool initialSetup);
  void ShowNewMessagesMarker(const std::vector<std::shared_ptr<ChatEntry>>& entries);
  void MarkLastMessageRead();
  void UpdateSayHelloContent();
  void OnClickSayHello();
  bool PullChatMessages();
  void OnPulled(std::int32_t countBefore);

  Ref<ChatSlots> _chatSlots;
  Ref<ScrollRectEx> _scrollRect;
  Ref<SceneObject> _newMessagesMarker;
  Ref<MultiSwitch> _emptySwitch;
  Ref<PullScrollBehaviour> _pullScroll;
  Ref<MultiSwitch> _pivotSwitch;
  Ref<MultiSwitch> _welcomeMessageSwitch;
  Ref<MultiSwitch> _sayHelloSwitch;
  Ref<MultiSwitch> _loading;
  Ref<ChatTabControllerProperty> _controllerProperty;
  Ref<ChatTabConfigProperty> _configProperty;

  Ref<IChatTabController> _controller;
  std::shared_ptr<const ChatConfig> _chatConfig;
  bool _isMyGuild = false;
  bool _followsEnd = true;
  std::int32_t _messagesCount = 0;
  std::int32_t _serverMessagesCount = 0;
  std::optional<Visit> _visit;  // while the player sees the channel
};

}  // namespace Zemlo
