/*
 * Divides the player's chats between two tabs and lists those of the current one. The category of
 * a tab decides through IsMetRequirement which chats belong to it. The panel passes that test of
 * the current category to the slots as their filter, and each category uses its own again to add
 * up the unread messages for its badge. Every change of tab goes through Refresh, which redraws
 * the list and all badges together.
 */
#include "game/chat/lists/ChatsListPanel.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/chat/lists/ChatsListSlots.h"
#include "game/chat/panels/screen/GuildChatPanel.h"
#include "game/flow/GameServices.h"
#include "game/model/chat/ChatConfig.h"

namespace Zemlo {

ENUM(ChatsListTab, MyChats, Unanswered);
TYPE(ChatsListCategory, Component) {
  Field("_switch", &ChatsListCategory::_switch);
  Field("_badgeSwitch", &ChatsListCategory::_badgeSwitch);
  Field("_unreadCount", &ChatsListCategory::_unreadCount);
  Field("_exclamationSwitch", &ChatsListCategory::_exclamationSwitch).Optional();
}
static const SwitchStates chatsListCategorySwitch(typeid(ChatsListCategory), "_switch", StatesOf<ChatsListTab>());
TYPE(ChatsListPanel, GamePanel) {
  Field("_slots", &ChatsListPanel::_slots);
  Field("_listState", &ChatsListPanel::_listState).Optional();
  Field("_tabs", &ChatsListPanel::_tabs);
  Handler("ChangeTab", &ChatsListPanel::ChangeTab);
}
static const SwitchStates chatsListPanelListState(typeid(ChatsListPanel), "_listState", StatesOf<ListState>());

namespace {

// Everything but a private chat, which the player may not have answered yet.
bool IsStanding(const ChatConfig& config) {
  // A kind of chat that is not named here is treated as private, so a new kind has to be added to
  // stay out of the unanswered tab.
  return dynamic_cast<const MyChatConfig*>(&config) != nullptr ||
         dynamic_cast<const CollectiblesChatConfig*>(&config) != nullptr ||
         dynamic_cast<const ChatWithOtherGuildConfig*>(&config) != nullptr ||
         dynamic_cast<const EventChatConfig*>(&config) != nullptr ||
         dynamic_cast<const NationalTournamentChatConfig*>(&config) != nullptr;
}

}  // namespace

// Categories.

class ChatsListMyChatsCategory : public ChatsListCategory {
 public:
  ChatsListTab Tab() const override { return ChatsListTab::MyChats; }
  bool IsMetRequirement(IChatTabController* controller, const ChatConfig& config) const override {
    return IsStanding(config) || (controller != nullptr && controller->DidSayHello());
  }
};
class ChatsListUnansweredCategory : public ChatsListCategory {
 public:
  ChatsListTab Tab() const override { return ChatsListTab::Unanswered; }
  bool IsMetRequirement(IChatTabController* controller, const ChatConfig& config) const override {
    // The exact opposite of the test for the other tab, so a chat belongs to one of the two and
    // never to both. A private chat without a controller counts as unanswered.
    return !IsStanding(config) && (controller == nullptr || !controller->DidSayHello());
  }
};
TYPE(ChatsListMyChatsCategory, ChatsListCategory) {}
TYPE(ChatsListUnansweredCategory, ChatsListCategory) {}

void ChatsListCategory::Refresh() {
  bool exclamation = false;
  std::int32_t count = 0;
  auto* chats = FindService<IChatController>();
  for (const auto& config : chats->GetAllChats()) {
    IChatTabController* channel = chats->GetControllerForTab(*config);
    // Without a controller there are no messages to count, so such a chat adds nothing to the
    // badge even if the list shows it.
    if (channel == nullptr || !IsMetRequirement(channel, *config)) continue;
    exclamation = exclamation || channel->IsUnseen();
    // Channels with 2 and 3 unread messages give a badge of 5.
    count += channel->GetUnreadMessagesCount();
  }
  UpdateBadge(exclamation, count);
}

void ChatsListCategory::UpdateBadge(bool exclamation, std::int32_t count) {
  SetStateSafe(_exclamationSwitch, exclamation);
  _unreadCount->SetText(std::to_string(count));
  // The exclamation mark takes the place of the number. With 5 unread messages and an unseen
  // channel the text is set to 5, but the badge stays off.
  _badgeSwitch->SetState(!exclamation && count > 0);
}

void ChatsListCategory::ChangeActive(ChatsListTab current) {
  _switch->SetState(current);
}

// The panel.

void ChatsListPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // Each opening starts on this tab, whichever was shown last, and the call also fills the list.
  ChangeTab(ChatsListTab::MyChats);
}

void ChatsListPanel::ChangeTab(ChatsListTab tab) {
  _currentTab = tab;
  Refresh();
}

void ChatsListPanel::Refresh() {
  const int shown = _slots->RefreshList(
      [this](const auto& channel) { OpenChat(channel); },
      [this](IChatTabController* controller, const ChatConfig& config) { return ShouldBeEnabled(controller, config); });
  SetStateSafe(_listState, shown > 0 ? ListState::Rows : ListState::Empty);
  // All tabs are refreshed and not just the current one, because each shows its own badge.
  for (const auto& tab : _tabs) {
    if (!tab) continue;
    tab->Refresh();
    tab->ChangeActive(_currentTab);
  }
}

bool ChatsListPanel::ShouldBeEnabled(IChatTabController* controller, const ChatConfig& config) const {
  const auto tab = std::ranges::find_if(_tabs, [&](const auto& one) { return one && one->Tab() == _currentTab; });
  // If no category stands for the current tab, every chat is refused and the list shows its empty
  // state.
  return tab != _tabs.end() && (*tab)->IsMetRequirement(controller, config);
}

void ChatsListPanel::OpenChat(const std::shared_ptr<const ChatConfig>& config) {
  if (!config) return;
  ForceClose();
  GuildChatPanel::ShowChannel(config);
}

}  // namespace Zemlo
