#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "game/chat/input/ChatInputField.h"
#include "game/chat/logic/ChatOutbox.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/TimedCall.h"
#include "game/shell/binding/ChatProperties.h"
#include "game/shell/contracts/configs/GuildChatPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Halvik {
class GenericTimerBehaviour;
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class ChatPinnedMessage;
class ChatTab;
class ChatTabSlots;
class Guilds;
class TranslatedChat;

// The chat's screen. It opens the requested channel, or else the one that was open last.
class GuildChatPanel
    : public ListeningTo<GamePanel, Chat, ChatPinnedMessage, TranslatedChat, Guilds, ChatOutboxEventData> {
 public:
  // Opens a channel, which may have no tab yet, and closes the popups above the chat.
  static void ShowChannel(const std::shared_ptr<const ChatConfig>& channel);

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void OpenTab(const GuildChatPanelConfig& config);
  void RequestRefreshedData() override;
  void ChangeVisibility(bool visible) override;

  void OnEvent(Chat&) override { RefreshSoon(); }
  void OnEvent(ChatPinnedMessage&) override { RefreshSoon(); }
  void OnEvent(TranslatedChat&) override { RefreshSoon(); }
  void OnEvent(Guilds&) override { RefreshSoon(); }
  void OnEvent(ChatOutboxEventData&) override { RefreshSoon(); }

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void LateUpdate() override;

 private:
  friend struct GuildChatPanelType;

  void ShowChatTab(ChatTab& tab, const std::shared_ptr<const ChatConfig>& config);
  bool IsOpen(const ChatConfig* channel) const;
  void RefreshTabs();
  void RefreshChat(bool initialSetup);
  void RefreshSoon();
  void CloseAllMenus();

  void SendChatMessage();
  void SendChatMessage(const std::string& message);
  void OpenPasteMenu();
  void PasteFromClipboard();

  // Messages of the guild's leaders to all members.
  void SendGuildMasterMessage();
  void SetupGmMessageButton();
  std::int64_t GmMessageCooldownEnd() const;
  Sequence HideCooldownInfo();

  Sequence UpdateOnlineMarker();
  void OnKeyboardChange(KeyboardChange& change);

  Ref<ChatInputField> _inputField;
  Ref<SceneObject> _chatContainer;
  Ref<TextSetter> _onlineLabel;
  Ref<MultiSwitch> _pasteMenuSwitch;
  Ref<MultiSwitch> _gmMessageButtonSwitch;
  Ref<MultiSwitch> _gmMessageButtonCooldownSwitch;
  Ref<MultiSwitch> _gmMessageCooldownInfoSwitch;
  Ref<GenericTimerBehaviour> _cooldownTimer;
  Ref<ChatTabSlots> _tabsSlots;
  Ref<ChatTabConfigProperty> _chatTabConfigProperty;

  Ref<ChatTab> _currentTab;
  std::shared_ptr<const ChatConfig> _currentTabConfig;
  SequenceHandle _cooldownInfo;
  TimedCall _cooldownCheck;
  Vector2 _restingOffset;   // of the container's lower left corner
  int _keyboardHeight = 0;  // in screen pixels; 0 while it is hidden
  float _shownLift = 0;     // above the resting offset
};

}  // namespace Zemlo
