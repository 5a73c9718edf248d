/*
 * Shows private chats in the chat UI and lets the player act on them: it opens a chat from a
 * profile, fills list rows and tab buttons, hides the text field after a ban, and switches pins
 * and bans. The classes take the other player's id from a channel config or a HeroIdProperty;
 * where they keep it, 0 stands for no player. Pins and bans are not stored here but read from
 * PrivateChatLogic at each refresh. The toggles therefore only tell the logic, and the marks
 * follow when an event causes the next read.
 */
#include "engine/ui/graphic/Label.h"
#include "game/chat/lists/ChatsListSlots.h"
#include "game/chat/logic/private_chat/PrivateChatConfig.h"
#include "game/chat/logic/private_chat/PrivateChatLogic.h"
#include "game/chat/panels/screen/ChatTabSlots.h"
#include "game/chat/panels/screen/GuildChatPanel.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Live.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/UserAvatar.h"

// Views of private chats. The chat's logic keeps the pins and bans.

namespace Zemlo {

namespace {

// Gives null both for an empty pointer and for a channel of another kind, so callers need only one
// check. The result points into the object that `config` owns and must not outlive it.
const PrivateChatConfig* AsPrivate(const std::shared_ptr<const ChatConfig>& config) {
  return dynamic_cast<const PrivateChatConfig*>(config.get());
}

bool IsPinned(std::int64_t playerId) {
  return FindService<PrivateChatLogic>()->IsPinnedChat(playerId);
}
bool IsBanned(std::int64_t playerId) {
  return FindService<PrivateChatLogic>()->IsPlayerBanned(playerId);
}

std::string NameOfPlayer(std::int64_t playerId) {
  return GameServices::Game()->PlayersCache->GetPlayerName(playerId);
}

UserAvatarConfig AvatarWithOnlineMarker(std::int64_t playerId) {
  return UserAvatarConfig(playerId, /*showLevel=*/false, /*showOnline=*/true, /*showCountryFlag=*/false);
}

}  // namespace

// Opens the chat with the player of a profile or a list. Wire the HeroIdProperty to OnPropertyChanged.
class OpenPrivateChat : public Collectable {
  friend struct OpenPrivateChatType;

  // A missing property counts as id 0, which hides the button.
  void OnPropertyChanged(Ref<HeroIdProperty> property) {
    _id = property ? property->Value() : 0;
    // The button needs another player and a guild of one's own: with MyPlayerId() 5 it is hidden
    // for id 5 and for id 0, and hidden for id 7 as long as MyGuildId() is 0.
    _buttonVisible = _id != 0 && _id != MyPlayerId() && MyGuildId() != 0;
  }

  // Tests the same switch that shows the button, so a call while it is hidden opens nothing. The
  // channel is described by the player's id alone, so no chat has to exist before.
  void Open() {
    if (_buttonVisible) GuildChatPanel::ShowChannel(std::make_shared<PrivateChatConfig>(_id));
  }

  BoolMultiSwitchProperty _buttonVisible;

  std::int64_t _id = 0;
};

TYPE(OpenPrivateChat, Collectable) {
  Field("_buttonVisible", &OpenPrivateChat::_buttonVisible);
  Handler("OnPropertyChanged", &OpenPrivateChat::OnPropertyChanged);
  Handler("Open", &OpenPrivateChat::Open);
}

// Hides the text field of a private chat in which one of the players has banned the other.
class PrivateChatElementHider
    : public ListeningTo<Collectable, PlayerBannedEvent, ChatBlockedEvent, PrivateChatBlocked, Chat> {
 public:
  void OnEvent(PlayerBannedEvent&) override { Refresh(); }
  void OnEvent(ChatBlockedEvent& blocked) override {
    _isBlocked = _currentPlayerId != 0 && blocked.Id == _currentPlayerId;
    // Remembers where the history stood at the refusal. If the newest message was at 500, a Chat
    // event that still finds 500 changes nothing, while one that finds 620 lifts the block.
    _newestWhenBlocked = NewestMessage();
    Refresh();
  }
  // The server sends 0 when a player has lifted a ban. If it was another player, the next message is refused again.
  void OnEvent(PrivateChatBlocked& blocked) override {
    if (blocked.Value() == 0) Unblock();
  }
  // Only the other player can have written since, so the ban is over.
  void OnEvent(Chat&) override {
    if (NewestMessage() != _newestWhenBlocked) Unblock();
  }

 private:
  friend struct PrivateChatElementHiderType;

  // A block from before the element was disabled is forgotten, so after enabling only the bans
  // known to PrivateChatLogic can hide the field.
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    _isBlocked = false;
    Refresh();
  }

  // A missing property or a channel of another kind gives player 0, for which Refresh shows the
  // element. Setting the same player again keeps the block, as only a change of player clears it.
  void OnPropertyChanged(Ref<ChatTabConfigProperty> property) {
    const PrivateChatConfig* channel = property ? AsPrivate(property->Value()) : nullptr;
    const std::int64_t player = channel == nullptr ? 0 : channel->PlayerId;
    // The ban may be over when the player comes back. If not, the server says so again.
    if (std::exchange(_currentPlayerId, player) != player) _isBlocked = false;
    Refresh();
  }

  // Refreshes only if a block was really set, since each change of the chat can lead here.
  void Unblock() {
    if (std::exchange(_isBlocked, false)) Refresh();
  }

  // Two separate reasons hide the element: a ban that PrivateChatLogic knows and a refusal noted
  // in _isBlocked. Unblock clears only the second, so a known ban keeps the field hidden.
  void Refresh() { _visible = _currentPlayerId == 0 || (!IsBanned(_currentPlayerId) && !_isBlocked); }

  // An empty history gives 0, so the first message that ever arrives also counts as a change.
  std::uint64_t NewestMessage() const {
    const auto message = Live().Chat->Of(ChatChannel::Between(MyPlayerId(), _currentPlayerId)).GetLastMessage();
    return message ? message->TimestampNano : 0;
  }

  BoolMultiSwitchProperty _visible;

  std::int64_t _currentPlayerId = 0;  // 0 if this is not a private chat
  bool _isBlocked = false;
  // Matters only while _isBlocked is set; otherwise a difference ends in Unblock, which then does
  // nothing.
  std::uint64_t _newestWhenBlocked = 0;
};

TYPE(PrivateChatElementHider, Collectable) {
  Field("_visible", &PrivateChatElementHider::_visible);
  Handler("OnPropertyChanged", &PrivateChatElementHider::OnPropertyChanged);
}

// A list row with the other player's avatar, name and ban mark. It is filled again on PlayersInfo,
// because the name is looked up in PlayersCache and not carried by the channel.
class PrivateChatListSlot : public ListeningTo<ChatsListSlot, PlayersInfo> {
 public:
  void Setup(IChatTabController* controller, const ChannelConfig& config, OnClickAction onClick) override {
    // The base comes first: ShowPlayer reads the channel back through Config() and not from the
    // argument.
    ChatsListSlot::Setup(controller, config, std::move(onClick));
    ShowPlayer();
  }
  void OnEvent(PlayersInfo&) override { ShowPlayer(); }

 private:
  friend struct PrivateChatListSlotType;

  void ShowPlayer() {
    const PrivateChatConfig* channel = AsPrivate(Config());
    // With a channel of another kind the row keeps what it showed before.
    if (channel == nullptr) return;
    _userAvatar->Setup(AvatarWithOnlineMarker(channel->PlayerId));
    _nameLabel->SetText(NameOfPlayer(channel->PlayerId));
    _isBanned = IsBanned(channel->PlayerId);
  }

  Ref<UserAvatar> _userAvatar;
  Ref<Label> _nameLabel;
  BoolMultiSwitchProperty _isBanned;
};

TYPE(PrivateChatListSlot, ChatsListSlot) {
  Field("_userAvatar", &PrivateChatListSlot::_userAvatar);
  Field("_nameLabel", &PrivateChatListSlot::_nameLabel);
  Field("_isBanned", &PrivateChatListSlot::_isBanned);
}

// Pins and bans in the open private chat.
class PrivateChatSettings : public Collectable,
                            public IEventListener<ChatPinnedEvent>,
                            public IEventListener<PlayerBannedEvent> {
 public:
  void OnEvent(ChatPinnedEvent&) override { Refresh(); }
  void OnEvent(PlayerBannedEvent&) override { Refresh(); }

 private:
  friend struct PrivateChatSettingsType;

  void Awake() override {
    GameServices::Subscribe<ChatPinnedEvent>(this);
    GameServices::Subscribe<PlayerBannedEvent>(this);
  }

  // Stores the id before anything else, because Refresh works on _playerId. The id also goes out
  // through _heroIdProperty, for elements that need a player and not a channel; it is 0 when the
  // chat is not private.
  void OnPropertyChanged(Ref<ChatTabConfigProperty> property) {
    const PrivateChatConfig* channel = property ? AsPrivate(property->Value()) : nullptr;
    _playerId = channel == nullptr ? 0 : channel->PlayerId;
    _visible = channel != nullptr;
    _heroIdProperty->SetValue(_playerId);
    Refresh();
  }
  // Runs for player 0 too, after a change to another kind of chat; the marks then hold whatever
  // the logic answers for 0, while _visible is off.
  void Refresh() {
    _pinned = IsPinned(_playerId);
    _banned = IsBanned(_playerId);
  }

  void ToggleChatPin() { FindService<PrivateChatLogic>()->TogglePinChat(_playerId); }
  // The mark is not set here; it is read again when PlayerBannedEvent arrives.
  void ToggleUserBlock() {
    if (_playerId != 0) FindService<PrivateChatLogic>()->ToggleBlockUser(_playerId);
  }

  Ref<HeroIdProperty> _heroIdProperty;
  BoolMultiSwitchProperty _visible;
  BoolMultiSwitchProperty _pinned;
  BoolMultiSwitchProperty _banned;

  std::int64_t _playerId = 0;
};

TYPE(PrivateChatSettings, Collectable) {
  Field("_heroIdProperty", &PrivateChatSettings::_heroIdProperty);
  Field("_visible", &PrivateChatSettings::_visible);
  Field("_pinned", &PrivateChatSettings::_pinned);
  Field("_banned", &PrivateChatSettings::_banned);
  Handler("OnPropertyChanged", &PrivateChatSettings::OnPropertyChanged);
  Handler("ToggleChatPin", &PrivateChatSettings::ToggleChatPin);
  Handler("ToggleUserBlock", &PrivateChatSettings::ToggleUserBlock);
}

// The tab button of a private chat. Pin and ban events renew only the two marks, while PlayersInfo
// also renews the avatar and the name.
class PrivateChatTabButton : public ChatTabButton,
                             public IEventListener<ChatPinnedEvent>,
                             public IEventListener<PlayerBannedEvent>,
                             public IEventListener<PlayersInfo> {
 public:
  void Setup(IChatTabController* controller, const Config& config, ChatTab* target, OnClickAction onClick) override {
    ChatTabButton::Setup(controller, config, target, std::move(onClick));
    const PrivateChatConfig* channel = AsPrivate(config);
    // Must be set before ShowPlayer, which takes the player from this field. Later events use it
    // as well, without looking at the config again.
    _playerId = channel == nullptr ? 0 : channel->PlayerId;
    ShowPlayer();
  }

  void OnEvent(ChatPinnedEvent&) override { ShowMarks(); }
  void OnEvent(PlayerBannedEvent&) override { ShowMarks(); }
  void OnEvent(PlayersInfo&) override { ShowPlayer(); }

 private:
  friend struct PrivateChatTabButtonType;

  void Awake() override {
    // This override replaces the base's Awake, so the base's own preparation has to be called
    // here.
    ChatTabButton::Awake();
    GameServices::Subscribe<ChatPinnedEvent>(this);
    GameServices::Subscribe<PlayerBannedEvent>(this);
    GameServices::Subscribe<PlayersInfo>(this);
  }

  void ShowPlayer() {
    // PlayersInfo can arrive before Setup or for a button without a private channel; there is no
    // player to show then.
    if (_playerId == 0) return;
    _userAvatar->Setup(AvatarWithOnlineMarker(_playerId));
    _nameLabel->SetText(NameOfPlayer(_playerId));
    ShowMarks();
  }
  void ShowMarks() {
    _pinned = IsPinned(_playerId);
    _banned = IsBanned(_playerId);
  }

  Ref<UserAvatar> _userAvatar;
  Ref<Label> _nameLabel;
  BoolMultiSwitchProperty _pinned;
  BoolMultiSwitchProperty _banned;

  std::int64_t _playerId = 0;
};

TYPE(PrivateChatTabButton, ChatTabButton) {
  Field("_userAvatar", &PrivateChatTabButton::_userAvatar);
  Field("_nameLabel", &PrivateChatTabButton::_nameLabel);
  Field("_pinned", &PrivateChatTabButton::_pinned);
  Field("_banned", &PrivateChatTabButton::_banned);
}

}  // namespace Zemlo
