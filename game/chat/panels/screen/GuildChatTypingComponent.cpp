/*
 * Links the chat input and a label to the typing controller. The event for an opened tab supplies
 * both the tab controller, for which this player's typing is reported, and the config, by which
 * the label's text is looked up. Until that event arrives both are null, so nothing is reported
 * and the lookup gets a null config.
 */
#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"
#include "game/chat/input/ChatInputField.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/chat/ChatSomebodyIsTypingController.h"
#include "game/model/chat/ChatConfig.h"

namespace Zemlo {

// Names the players who are typing in the open channel, and tells the others when this player is.
class GuildChatTypingComponent : public ListeningTo<Component, ChatTabOpenedEventData, ChatSomebodyIsTypingEventData> {
 public:
  void OnEvent(ChatTabOpenedEventData& opened) override {
    _current = opened.TabController;
    _config = opened.ChatConfig;
    Refresh();
  }
  void OnEvent(ChatSomebodyIsTypingEventData&) override { Refresh(); }

 private:
  friend struct GuildChatTypingComponentType;

  void Awake() override { _inputField->ValueChanged.Add(this, &GuildChatTypingComponent::OnTyping); }
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    // The label may be out of date after a time without events, so it is rebuilt on enabling.
    Refresh();
  }

  static ChatSomebodyIsTypingController& Typing() { return *GameServices::Game()->ChatSomebodyIsTypingController; }
  void Refresh() { _somebodyIsTypingLabel->SetText(Typing().GetFormattedTypingPlayers(_config.get())); }
  // The game clears the text itself after sending it.
  void OnTyping() {
    // Each change that leaves some text is passed on; this class doesn't limit how often.
    if (_current && !_inputField->Text().empty()) Typing().SendWritingEvent(_current.Get());
  }

  Ref<ChatInputField> _inputField;
  Ref<Label> _somebodyIsTypingLabel;

  Ref<IChatTabController> _current;
  std::shared_ptr<const ChatConfig> _config;
};

TYPE(GuildChatTypingComponent, Component) {
  Field("_inputField", &GuildChatTypingComponent::_inputField);
  Field("_somebodyIsTypingLabel", &GuildChatTypingComponent::_somebodyIsTypingLabel);
}

}  // namespace Zemlo
