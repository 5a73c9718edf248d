/*
 * Gives the views around a chat tab their content: the badge for unread messages, the channel's
 * name and the bar with the pinned message. The two handlers store the tab's controller and config
 * and call the view's own Refresh. They run separately, so a Refresh must cope with the other
 * value still being null. The pinned bar works in two steps: Refresh remembers the message and its
 * slot in the list, and LateUpdate decides whether the bar shows.
 */
#include "game/chat/panels/screen/ChatTabCollectable.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/chat/logic/private_chat/PrivateChatConfig.h"
#include "game/chat/panels/messages/ChatSlot.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/chat/IChatController.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(ChatTabCollectable, Collectable) {
  Handler("OnControllerChanged", &ChatTabCollectable::OnControllerChanged);
  Handler("OnConfigChanged", &ChatTabCollectable::OnConfigChanged);
}

void ChatTabCollectable::OnControllerChanged(Ref<ChatTabControllerProperty> property) {
  // A property without a value is ignored, so the view keeps its last controller.
  if (!property->Value()) return;
  Controller = property->Value();
  Refresh();
}

void ChatTabCollectable::OnConfigChanged(Ref<ChatTabConfigProperty> property) {
  if (!property->Value()) return;
  Config = property->Value();
  Refresh();
}

// The number of unread messages, or a mark for a channel with messages that the player has never opened.
class ChatTabBadgeCollectable : public ChatTabCollectable {
  friend struct ChatTabBadgeCollectableType;

  enum class State { Nothing, Unread, NeverSeen };

  void Refresh() override {
    // Asked first, because the mark for a channel never opened wins over any count. Without a
    // controller the count is 0 and the badge shows nothing.
    if (Controller && Controller->IsUnseen()) {
      _badgeSwitch->SetState(State::NeverSeen);
      return;
    }
    const std::int32_t count = Controller ? Controller->GetUnreadMessagesCount() : 0;
    _unreadCount->SetText(std::to_string(count));
    _badgeSwitch->SetState(count > 0 ? State::Unread : State::Nothing);
  }

  Ref<MultiSwitch> _badgeSwitch;
  Ref<Label> _unreadCount;
};

TYPE(ChatTabBadgeCollectable, ChatTabCollectable) {
  Field("_badgeSwitch", &ChatTabBadgeCollectable::_badgeSwitch);
  Field("_unreadCount", &ChatTabBadgeCollectable::_unreadCount);
}

// The channel's name: that of the guild or the player on the other side.
class ChatTabNameCollectable : public ChatTabCollectable {
  friend struct ChatTabNameCollectableType;

  void Refresh() override {
    if (!Config) return;
    if (const auto* player = dynamic_cast<const PrivateChatConfig*>(Config.get())) {
      _name->SetText(GameServices::Game()->PlayersCache->GetPlayerName(player->PlayerId));
      return;
    }
    if (dynamic_cast<const EventChatConfig*>(Config.get()) != nullptr) {
      _name->SetText(ClientStringsExt::Translate("T_BATTLE_NAME_BOSSEVENT"));
      return;
    }
    // A config without a guild id and an id that FindGuild cannot resolve both end in the generic
    // guild label.
    const std::int64_t guildId = ChatConfigExtensions::GuildId(Config.get()).value_or(0);
    const auto guild = guildId == 0 ? nullptr : FindGuild(guildId);
    _name->SetText(guild ? guild->Name.Value() : ClientStringsExt::Translate("T_CHAT_GUILD"));
  }

  Ref<Label> _name;
};

TYPE(ChatTabNameCollectable, ChatTabCollectable) {
  Field("_name", &ChatTabNameCollectable::_name);
}

// For a bar at the top of the list, and for one at the bottom.
class ChatTabPinnedSlotRequirementTop : public ChatTabPinnedSlotRequirement {
 public:
  // Y grows upwards. With the bar at 900, a message at 950 has moved past it and the bar is
  // needed; at 600 the message is still below the bar.
  bool IsMet(const SceneObject* slot, const SceneObject* chatSlot) const override {
    return slot != nullptr && chatSlot != nullptr &&
           slot->Rect().WorldPosition().Y <= chatSlot->Rect().WorldPosition().Y;
  }
};
class ChatTabPinnedSlotRequirementBottom : public ChatTabPinnedSlotRequirement {
 public:
  // The mirror case: with the bar at 100, a message at 60 has gone below it and the bar is needed.
  bool IsMet(const SceneObject* slot, const SceneObject* chatSlot) const override {
    return slot != nullptr && chatSlot != nullptr &&
           slot->Rect().WorldPosition().Y >= chatSlot->Rect().WorldPosition().Y;
  }
};

TYPE(ChatTabPinnedSlotRequirement, Component) {}
TYPE(ChatTabPinnedSlotRequirementTop, ChatTabPinnedSlotRequirement) {}
TYPE(ChatTabPinnedSlotRequirementBottom, ChatTabPinnedSlotRequirement) {}

// Shows the guild's pinned message while it is not in view.
class ChatTabPinnedSlot : public ListeningTo<ChatTabCollectable, ChatPinnedMessage> {
 public:
  using ChatTabCollectable::OnEvent;
  // The using line above keeps the inherited overloads visible, which this override alone would
  // hide.
  void OnEvent(ChatPinnedMessage&) override { Refresh(); }

 private:
  friend struct ChatTabPinnedSlotType;

  void Awake() override {
    if (!_requirement) _requirement = Host().GetComponent<ChatTabPinnedSlotRequirement>();
  }

  void Refresh() override {
    const auto& pinned = Live().ChatPinnedMessage;
    // The cast yields null for a null Config too. So before the config arrives, and in channels
    // other than the player's own guild, both the slot and the message are cleared.
    const auto* myChat = dynamic_cast<const MyChatConfig*>(Config.get());
    _chatSlot = myChat == nullptr ? Ref<SceneObject>() : myChat->PinnedChatSlot;
    _pinnedMessage = myChat != nullptr && pinned ? pinned->Get() : nullptr;
    _slot->Setup(MakeChatSlotConfig(Config, _pinnedMessage));
  }

  void LateUpdate() override {
    // Checked each frame because scrolling moves the message without a call to Refresh. No pinned
    // message hides the bar, one that is not in the list shows it, and one in the list leaves the
    // choice to the requirement.
    const bool isVisible = _pinnedMessage && (!_chatSlot || _requirement->IsMet(&_slot->Host(), _chatSlot.Get()));
    // The exchange stores the new value and returns the old one, so the switch is touched only on
    // a change. As _visible starts false, the first change is the one that shows the bar.
    if (std::exchange(_visible, isVisible) != isVisible) _visibleSwitch->SetState(isVisible);
  }

  Ref<ChatSlot> _slot;
  Ref<MultiSwitch> _visibleSwitch;
  Ref<ChatTabPinnedSlotRequirement> _requirement;

  bool _visible = false;
  Ref<SceneObject> _chatSlot;  // the message in the list
  std::shared_ptr<ChatEntry> _pinnedMessage;
};

TYPE(ChatTabPinnedSlot, ChatTabCollectable) {
  Field("_slot", &ChatTabPinnedSlot::_slot);
  Field("_visibleSwitch", &ChatTabPinnedSlot::_visibleSwitch);
  Field("_requirement", &ChatTabPinnedSlot::_requirement).OrOnSameObject();
}

}  // namespace Zemlo
