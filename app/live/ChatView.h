/*
 * Declares the guild chat's list view and its rows. The view keeps the messages and hands a row
 * one of them at a time; the row keeps hold of an outgoing message, so that it can be sent again.
 */
#pragma once

#include <memory>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/ui/base/TextSetter.h"
#include "game/chat/logic/ChatOutbox.h"
#include "game/flow/EventData.h"

namespace Halvik {
class LoopGridController;
class MultiSwitch;
class ScrollRectEx;
struct InfinityGridElement;
}  // namespace Halvik
namespace Zemlo {
class ChatInputField;
class ChatMentions;
}  // namespace Zemlo

namespace Wavecrest {

// Shows one message in one of three looks. Each look has its own text label, and only the one in
// use is set.
class ChatRow : public Component {
 public:
  void Show(const ChatEntry& message);
  void Show(const ChatOutbox::Message& message);

 private:
  friend struct ChatRowType;

  void SendAgain();

  Ref<MultiSwitch> _look;  // 0: another player, 1: own message, 2: system message
  Ref<Label> _sender;
  Ref<Label> _text;
  Ref<Label> _ownText;
  Ref<Label> _news;
  Ref<SceneObject> _failed;

  // Null while the row shows a message from the chat itself.
  ChatOutbox::Message _outgoing;
};

// The guild chat. Stays scrolled to the newest message unless the player scrolls away.
class ChatView : public Component,
                 public IEventListener<ChatOutboxEventData>,
                 public IEventListener<ChatSomebodyIsTypingEventData> {
 public:
  void OnEvent(ChatOutboxEventData&) override { Refresh(); }
  void OnEvent(ChatSomebodyIsTypingEventData&) override;

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;

 private:
  friend struct ChatViewType;

  Sequence Open();
  void Refresh();
  void OnSetupSlot(const InfinityGridElement& element);
  void OnTyping();
  void Send();

  Ref<LoopGridController> _list;
  Ref<ScrollRectEx> _scroll;
  Ref<ChatInputField> _input;
  Ref<Label> _typing;

  // The received messages of the last Refresh, to tell whether there are new ones. Emptied on
  // enabling.
  std::vector<std::shared_ptr<ChatEntry>> _messages;
  std::vector<ChatOutbox::Message> _outgoing;  // listed after the others
};

}  // namespace Wavecrest
