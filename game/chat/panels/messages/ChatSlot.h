#pragma once

#include <vector>

#include "engine/math/Vector2.h"
#include "framework/ui/input/LinkOpener.h"
#include "framework/ui/text/ILocalization.h"
#include "game/chat/panels/messages/ChatSlotBase.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/chat/ChatEntry.h"

namespace Engine {
class Button;
}

namespace Zemlo {

class Player;
class UserAvatar;

namespace Abstracts {
class GuildBanner;
}

// A message that a player has written or shared.
class ChatSlot : public ListeningTo<ChatSlotBase, LocalizationChangedEvent, Player> {
 public:
  enum class MessageSource { MyPlayer, OtherPlayer, SpecialGuildMember };

  void Setup(const ConfigPtr& config) override;
  std::optional<Vector2> GetGmPinButtonPosition() const override { return {}; }
  void HideMenus() override;

  bool IsTranslated() const { return Config() && Config()->TranslatedChatEntry; }

  void OnEvent(LocalizationChangedEvent& event) override;
  void OnEvent(Player& player) override;

 private:
  friend struct ChatSlotType;

  MessageSource GetMessageSource(ChatMessageType type, std::int64_t senderId) const;
  void ShowSender();
  void SetupMessage();
  void ShowLine();
  void ShowCrit();
  void ShowBanner(const Ref<Abstracts::GuildBanner>& banner, std::int64_t otherGuildId) const;

  void GoTo();
  void CopyMessageToClipboard();
  void OpenCopyMenu();  // closes it if it is open
  void Translate();
  void SendAgain();

  Ref<Label> _sender;
  Ref<MultiSwitch> _messageTypeSwitch;    // takes a ChatMessageType
  Ref<MultiSwitch> _messageSourceSwitch;  // takes a MessageSource
  Ref<MultiSwitch> _followUpSwitch;       // 1: without sender and avatar
  Ref<MultiSwitch> _failedSwitch;         // 1: could not be sent
  Ref<UserAvatar> _avatar;
  Ref<MultiSwitch> _copyMenuSwitch;
  bool _considerOnlyNormalMessagesAsMyPlayerMessages = false;
  Ref<TextSetter> _critInfo;
  Ref<Abstracts::GuildBanner> _critGuildBanner;
  std::vector<Ref<MultiSwitch>> _shields;
  Ref<TextSetter> _lineInfo;
  Ref<Abstracts::GuildBanner> _lineGuildBanner;
  Ref<MultiSwitch> _canBeTranslatedSwitch;
  Ref<MultiSwitch> _isTranslatedSwitch;
  Ref<Button> _translateButton;
  Ref<Label> _translatedMessage;
};

// Adds pinning for the guild master.
class MyChatSlot : public ChatSlot {
 public:
  enum class PinState { Unavailable, CanBePinned, CanBeUnpinned };

  void Setup(const ConfigPtr& config) override;
  std::optional<Vector2> GetGmPinButtonPosition() const override;

 private:
  friend struct MyChatSlotType;

  PinState GetPinState() const;
  void PinMessage() { Pin(PinState::CanBePinned); }
  void UnpinMessage() { Pin(PinState::CanBeUnpinned); }
  void Pin(PinState required);

  Ref<SceneObject> _pinButtonRect;
  Ref<MultiSwitch> _pinStateSwitch;
  std::vector<Ref<Button>> _pinButtons;  // disabled while the guild master pins or unpins the message
};

// Opens a tapped link of a message. Other taps raise the event.
class ChatMessageText : public LinkOpener {
 public:
  void OnPointerClick(Pointer& pointer) override;

 private:
  friend struct ChatMessageTextType;

  Event<> _onClick;
};

}  // namespace Zemlo
