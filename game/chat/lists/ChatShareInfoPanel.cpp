/*
 * Shares a battle, a guild or a player in a chat that the player picks. A button passes a method
 * of the chat controller and an id to ChooseChatAndShare, which wraps both in a config and shows
 * the panel. The panel lists the chats that the config's filter accepts and keeps at most one of
 * them selected. Its own Share gives that chat to the config's action, which closes the panel and
 * sends the message.
 */
#include "framework/ui/lists/ListState.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/chat/lists/ChatsListSlots.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/BattleCollectable.h"
#include "game/model/battle/Battle.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/contracts/configs/ChatShareInfoPanelConfig.h"
#include "game/shell/guilds/GuildCollectable.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Lets the player choose a chat in which something is shared.
class ChatShareInfoPanel : public ConfiguredPanel<ChatShareInfoPanelConfig> {
  friend struct ChatShareInfoPanelType;

  void OnSetup(const Config& /*config*/, int /*tabIndex*/) override { Refresh(); }

  void Refresh() {
    const auto isOffered = [this](IChatTabController* controller, const ChatConfig& channel) {
      // A chat without a controller is not offered, and without a filter no chat is.
      const auto& filter = CurrentConfig().ShouldChatTabEnabled;
      return controller != nullptr && filter && filter(*controller, channel);
    };
    const int shown = _slots->RefreshList([this](const auto& channel) { OnSlotSelected(channel); }, isOffered);
    SetStateSafe(_listState, shown > 0 ? ListState::Rows : ListState::Empty);
    bool isSelectionOffered = false;
    const auto check = [&](const ChatsListSlot& slot) {
      if (IsSelected(*slot.Config())) isSelectionOffered = true;
    };
    // RefreshList has just hidden the slots that the filter refused, so only active ones are
    // looked at. A selection without a visible slot is dropped, or the player could share in a
    // chat that is not on display.
    _slots->ExecuteOnEach(check, /*includeInactive=*/false);
    if (!isSelectionOffered) _selected = nullptr;
    ShowSelection();
  }

  // Compares keys and not pointers, so two config objects for the same chat count as one.
  bool IsSelected(const ChatConfig& channel) const { return _selected && _selected->Key() == channel.Key(); }
  void OnSlotSelected(const std::shared_ptr<const ChatConfig>& channel) {
    // A tap on the selected chat clears the selection. Tapping A, B and B again selects A, then B,
    // then nothing.
    _selected = IsSelected(*channel) ? nullptr : channel;
    ShowSelection();
  }
  void ShowSelection() {
    _canShare = _selected != nullptr;
    // Hidden slots are passed over. They get their mark from the call at the end of Refresh when
    // they are shown again.
    _slots->ExecuteOnEach([this](ChatsListSlot& slot) { slot.SetSelected(IsSelected(*slot.Config())); },
                          /*includeInactive=*/false);
  }

  void Share() {
    // The panel stays open here, and closing it is left to the action.
    if (_selected && CurrentConfig().ShareAction) CurrentConfig().ShareAction(_selected);
  }

  Ref<ChatsListSlots> _slots;
  Ref<MultiSwitch> _listState;  // takes a ListState
  BoolMultiSwitchProperty _canShare;

  // Null while no chat is selected.
  std::shared_ptr<const ChatConfig> _selected;
};

TYPE(ChatShareInfoPanel, GamePanel) {
  Field("_slots", &ChatShareInfoPanel::_slots);
  Field("_listState", &ChatShareInfoPanel::_listState).Optional();
  Field("_canShare", &ChatShareInfoPanel::_canShare);
  Handler("Share", &ChatShareInfoPanel::Share);
}
static const SwitchStates chatShareInfoPanelListState(typeid(ChatShareInfoPanel), "_listState", StatesOf<ListState>());

namespace {

using ShareInChat = IChatController::Shared (IChatController::*)(std::int64_t id, const ChatConfig& config);

// The cards have a chat of their own, which shows nothing else.
bool CanShareIn(IChatTabController& /*tab*/, const ChatConfig& channel) {
  // The cast to a pointer gives null for a chat of another kind, so all of those are accepted.
  return dynamic_cast<const CollectiblesChatConfig*>(&channel) == nullptr;
}

void ChooseChatAndShare(ShareInChat share, std::int64_t id) {
  // Captures copies, because the action runs long after this function has returned.
  const auto shareIn = [share, id](const std::shared_ptr<const ChatConfig>& channel) {
    // Closes before sending, so the player does not wait for the answer in front of an open panel.
    PanelsManager::Close(PanelType::ChatShareInfo);
    (FindService<IChatController>()->*share)(id, *channel).Then([](ChatMessageStatus status) {
      // Other statuses show no alert here.
      if (status == ChatMessageStatus::Ok) ErrorNotifier::ShowAlert("I_SHARED_SUCCESSFULLY");
    });
  };
  const auto config = std::make_shared<ChatShareInfoPanelConfig>();
  config->ShouldChatTabEnabled = CanShareIn;
  config->ShareAction = shareIn;
  PanelsManager::Show(PanelType::ChatShareInfo, config);
}

}  // namespace

// The buttons that share what a screen shows. Wire the screen's property to OnPropertyChanged.

class ChatShareBattleInfo : public BattleCollectable {
  friend struct ChatShareBattleInfoType;

  // Has nothing to display, since Share reads the current battle at the moment of the click.
  void Setup(const BattlePtr& /*battle*/, bool /*init*/) override {}
  void Share() {
    if (const BattlePtr& battle = CurrentBattle()) ChooseChatAndShare(&IChatController::ShareBattleInfo, battle->Id);
  }
};

class ChatShareGuildInfo : public GuildCollectable {
  friend struct ChatShareGuildInfoType;

  // Sharing is off without a guild and during a tutorial. Share tests the same property, so the
  // button's look and its effect agree.
  void Setup(const std::shared_ptr<Guild>& guild) override { _canShare = guild && !IsAnyTutorialActive(); }
  void Share() {
    if (_canShare) ChooseChatAndShare(&IChatController::ShareGuildInfo, GuildId());
  }

  BoolMultiSwitchProperty _canShare;
};

class ChatSharePlayerInfo : public Collectable {
  friend struct ChatSharePlayerInfoType;

  void OnPropertyChanged(Ref<HeroIdProperty> property) {
    // A missing property counts as id 0, which turns sharing off.
    _heroId = property ? property->Value() : 0;
    _canShare = _heroId > 0 && !IsAnyTutorialActive();
  }
  void Share() {
    if (_heroId >= 1) ChooseChatAndShare(&IChatController::SharePlayerInfo, _heroId);
  }

  BoolMultiSwitchProperty _canShare;

  // 0 means that there is no player to share.
  std::int64_t _heroId = 0;
};

TYPE(ChatShareBattleInfo, BattleCollectable) {
  Handler("Share", &ChatShareBattleInfo::Share);
}
TYPE(ChatShareGuildInfo, GuildCollectable) {
  Field("_canShare", &ChatShareGuildInfo::_canShare);
  Handler("Share", &ChatShareGuildInfo::Share);
}
TYPE(ChatSharePlayerInfo, Collectable) {
  Field("_canShare", &ChatSharePlayerInfo::_canShare);
  Handler("OnPropertyChanged", &ChatSharePlayerInfo::OnPropertyChanged);
  Handler("Share", &ChatSharePlayerInfo::Share);
}

}  // namespace Zemlo
