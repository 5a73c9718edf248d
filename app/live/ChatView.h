#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/ui/base/TextSetter.h"

namespace Engine {
class TextInput;
}
namespace Halvik {
class LoopGridController;
class MultiSwitch;
class ScrollRectEx;
struct InfinityGridElement;
}  // namespace Halvik
namespace Zemlo {
class ChatEntry;
class ChatWriting;
}  // namespace Zemlo

namespace Wavecrest {

class ChatRow : public Component {
 public:
  void Show(const ChatEntry& message);

 private:
  friend struct ChatRowType;
  Ref<MultiSwitch> _look;  // 0: another player, 1: own message, 2: system message
  Ref<Label> _sender;
  Ref<Label> _text;
  Ref<Label> _ownText;
  Ref<Label> _news;
};

// The guild chat. Stays scrolled to the newest message unless the player scrolls away.
class ChatView : public Component, public IEventListener<ChatWriting> {
 public:
  void OnEvent(ChatWriting& writing) override;

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnRectChanged() override;

 private:
  friend struct ChatViewType;

  Sequence Open();
  void Refresh();
  void OnSetupSlot(const InfinityGridElement& element);
  void OnTyping();
  void Send();
  Sequence HideTyping();

  Ref<LoopGridController> _list;
  Ref<ScrollRectEx> _scroll;
  Ref<TextInput> _input;
  Ref<TextSetter> _typing;

  std::vector<std::shared_ptr<ChatEntry>> _messages;
  std::optional<double> _lastNotice;  // when the last typing notification was sent
  SequenceHandle _hidingTyping;
};

}  // namespace Wavecrest
