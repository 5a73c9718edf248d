/*
 * Previews a channel outside the chat, shows a badge for unread messages, and opens the chat from
 * there. ChatNotification remembers the tab opened last, if it qualifies, and falls back to the
 * guild's channel; its events and OnEnable lead to RefreshChat, which settles the channel, fills
 * the slot and then updates the badge. ChatNotificationButton handles taps on the preview.
 * SwitchToUnreadChat keeps its own record of the last opened channel and picks an unread one when
 * its handler runs. Both listeners subscribe to opened tabs in Awake, so their records stay
 * current while they are disabled.
 */
#include "engine/app/SystemLinks.h"
#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/chat/panels/messages/ChatSlot.h"
#include "game/chat/panels/screen/GuildChatPanel.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/chat/IChatController.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/player/Player.h"
#include "game/shell/contracts/services/ITutorialManager.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

// The last message of a channel, and the number of unread messages. Shown outside the chat.
class ChatNotification : public ListeningTo<Component, ChatChannelsChangedEventData, Player, GameStateEventData>,
                         public IEventListener<ChatTabOpenedEventData> {
 public:
  virtual bool AllChats() const { return false; }

  void OnEvent(ChatChannelsChangedEventData&) override { RefreshChat(); }
  void OnEvent(ChatTabOpenedEventData& opened) override {
    const bool isCards = dynamic_cast<const CollectiblesChatConfig*>(opened.ChatConfig.get()) != nullptr;
    if (!IsSettingOn(&StaticGameSettings::ChatPreviewOpenedTab) || isCards || !opened.TabController) return;
    // A tab without a message to preview leaves the current preview in place.
    if (!opened.TabController->GetLastMessageForPreview()) return;
    _current = opened.TabController;
    _config = opened.ChatConfig;
    // While hidden, the tab is just remembered, and OnEnable does the refresh.
    if (IsRunning()) EventThrottler::OncePerFrame<ChatTabOpenedEventData>([this] { RefreshChat(); }, this);
  }
  void OnEvent(Player& player) override {
    const std::int64_t guildId = player.GuildId.Value();
    // The cached id starts empty, so the first Player event counts as a change even for guild id
    // 0.
    if (std::exchange(_cachedGuildId, guildId) != guildId) ShowMyGuild();
  }
  void OnEvent(GameStateEventData& state) override {
    if (state.Is<GameStateStartup>() || state.Is<GameStatePlayerLoggedIn>()) ShowMyGuild();
  }

 protected:
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    RefreshChat();
  }
  // Tabs open while this is hidden.
  void Awake() override { GameServices::Subscribe<ChatTabOpenedEventData>(this); }

 private:
  friend struct ChatNotificationType;

  void ShowMyGuild() {
    // Without a current tab, RefreshChat replaces _config with the guild's channel too.
    _current = nullptr;
    RefreshChat();
  }

  void RefreshChat() {
    const Root& root = Live();
    auto* chats = FindService<IChatController>();
    // The tab may be gone, for instance because the player has banned the other one.
    const auto isPreviewed = [this](const auto& tab) { return tab->Key() == _config->Key(); };
    const bool isOfGuild = dynamic_cast<const MyChatConfig*>(_config.get()) != nullptr;
    // The guild's channel is exempt from this check and stays selected even if GetChats does not
    // list it.
    if (_current && !isOfGuild && chats != nullptr && std::ranges::none_of(chats->GetChats(), isPreviewed))
      _current = nullptr;
    // If the service or the guild's tab is not there yet, _current stays null and the next refresh
    // tries again.
    if (!_current) {
      _config = std::make_shared<MyChatConfig>();
      if (chats != nullptr) _current = chats->GetControllerForTab(*_config);
    }
    if (_slot) {
      const auto config =
          MakeChatSlotConfig(_config, _current && root.Chat ? _current->GetLastMessageForPreview() : nullptr);
      // Setup also runs with a null entry, so that the slot lets go of the message it held before.
      _slot->Setup(config);
      SetStateSafe(_anyMessageSwitch, config->Entry != nullptr);
    }
    // Runs with or without a slot. Without chat data the null argument clears the count and both
    // badges.
    UpdateBadge(root.Chat ? chats : nullptr);
  }

  void UpdateBadge(IChatController* chats) {
    // The exclamation switch is optional. Where it is missing, isNew stays false, so the number
    // below is not suppressed in favour of a mark that cannot be shown.
    const bool isNew = chats != nullptr && _exclamationSwitch && chats->IsSomethingNew(AllChats());
    const std::int32_t count = chats == nullptr ? 0 : chats->GetAnyUnreadMessagesCount(AllChats());
    SetStateSafe(_exclamationSwitch, isNew);
    _unreadCount->SetText(chats == nullptr ? std::string() : std::to_string(count));
    // The exclamation mark wins over the number: 3 unread messages show the number, but if
    // something is new as well, just the mark.
    _badgeSwitch->SetState(count > 0 && !isNew);
  }

  Ref<MultiSwitch> _anyMessageSwitch;
  Ref<MultiSwitch> _badgeSwitch;
  Ref<Label> _unreadCount;
  Ref<MultiSwitch> _exclamationSwitch;
  Ref<ChatSlot> _slot;

  std::optional<std::int64_t> _cachedGuildId;
  Ref<IChatTabController> _current;
  std::shared_ptr<const ChatConfig> _config;
};

// Also counts the channels that are only in the list of chats.
class ChatsListNotification : public ChatNotification {
 public:
  bool AllChats() const override { return true; }
};

// Opens the tapped link of the previewed message, or else the chat.
class ChatNotificationButton : public Component, public IPointerClickHandler {
 public:
  void OnPointerClick(Pointer& pointer) override {
    const auto* tutorials = FindService<ITutorialManager>();
    // Comes first, so a blocking tutorial holds back links as well as the chat.
    if (tutorials != nullptr && tutorials->BlockChat()) return;
    if (const auto url = _text->LinkAt(pointer.Position)) {
      SystemLinks::Open(*url);
    } else {
      PanelsManager::Show(PanelType::GuildChat);
    }
  }

 private:
  friend struct ChatNotificationButtonType;

  Ref<Label> _text;
};

// Opens the chat where something is unread: the channel that was open last, or else that of the guild, or any other.
class SwitchToUnreadChat : public Component, public IEventListener<ChatTabOpenedEventData> {
 public:
  // Unlike the preview, this accepts every opened tab, with or without messages. FindUnread uses
  // it just to compare keys.
  void OnEvent(ChatTabOpenedEventData& opened) override { _last = opened.ChatConfig; }

 protected:
  // Tabs open while this is hidden.
  void Awake() override { GameServices::Subscribe<ChatTabOpenedEventData>(this); }

 private:
  friend struct SwitchToUnreadChatType;

  void SwitchPanel() {
    if (const auto channel = FindUnread()) {
      GuildChatPanel::ShowChannel(channel);
    } else {
      PanelsManager::Show(PanelType::GuildChat);
    }
  }

  // Null means that there is nothing to switch to, and SwitchPanel then shows the chat without
  // choosing a channel.
  IChatController::Config FindUnread() const {
    auto* chats = FindService<IChatController>();
    if (chats == nullptr || !Live().Chat) return nullptr;
    IChatController::Configs channels = chats->GetAllChats();
    // Channels without a tab controller are dropped along with those that have been read, since
    // their unread count cannot be asked for.
    std::erase_if(channels, [&](const auto& channel) {
      auto* tab = chats->GetControllerForTab(*channel);
      return tab == nullptr || tab->GetUnreadMessagesCount() == 0;
    });
    // The lowest rank wins. If the guild's channel and two others are unread, the ranks 2, 1, 2
    // select the guild's; had the third been open last, 2, 1, 0 would select that one.
    const auto rank = [this](const auto& channel) {
      if (_last && channel->Key() == _last->Key()) return 0;
      return dynamic_cast<const MyChatConfig*>(channel.get()) != nullptr ? 1 : 2;
    };
    // Among equal ranks min_element takes the first, so the order of GetAllChats decides. For an
    // empty list it returns the end, which becomes null below.
    const auto best = std::ranges::min_element(channels, {}, rank);
    return best == channels.end() ? nullptr : *best;
  }

  std::shared_ptr<const ChatConfig> _last;
};

TYPE(ChatNotification, Component) {
  Field("_anyMessageSwitch", &ChatNotification::_anyMessageSwitch).Optional();
  Field("_badgeSwitch", &ChatNotification::_badgeSwitch);
  Field("_unreadCount", &ChatNotification::_unreadCount);
  Field("_exclamationSwitch", &ChatNotification::_exclamationSwitch).Optional();
  Field("_slot", &ChatNotification::_slot).Optional();
}
TYPE(ChatsListNotification, ChatNotification) {}
TYPE(ChatNotificationButton, Component) {
  Field("_text", &ChatNotificationButton::_text);
}
TYPE(SwitchToUnreadChat, Component) {
  Handler("SwitchPanel", &SwitchToUnreadChat::SwitchPanel);
}

}  // namespace Zemlo
