/*
 * Keeps pairs of a tab and a button in a map by channel key and shows one tab at a time. Refresh
 * brings the map in line with the controller's list: it updates living pairs, spawns missing ones
 * and destroys those whose channel is gone. A click and Open both lead to ShowChatTab, which
 * switches the old pair off before the new one on. Tabs are created inactive and stay so until
 * ShowChatTab activates them, since enabling a ChatTab opens it and starts a visit.
 */
#include "game/chat/panels/screen/ChatTabSlots.h"

#include <set>

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/layout/Positioning.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/chat/logic/private_chat/PrivateChatConfig.h"
#include "game/chat/logic/private_chat/PrivateChatLogic.h"
#include "game/chat/panels/screen/ChatTab.h"
#include "game/flow/GameServices.h"
#include "game/flow/chat/IChatController.h"
#include "game/model/chat/ChatConfig.h"

namespace Zemlo {

TYPE(ChatTabButton, Component) {
  Field("_switch", &ChatTabButton::_switch);
  Field("_controller", &ChatTabButton::_controller);
  Field("_config", &ChatTabButton::_config);
  Handler("OnClick", &ChatTabButton::OnClick);
}
TYPE(ChatTabSlots, Component) {
  Field("_tabsParent", &ChatTabSlots::_tabsParent);
  Field("_tabButtonsParent", &ChatTabSlots::_tabButtonsParent);
  Field("_buttonsScroll", &ChatTabSlots::_buttonsScroll).Optional();
}

void ChatTabButton::Setup(IChatTabController* controller, const Config& config, ChatTab* target,
                          OnClickAction onClick) {
  _controller->SetValue(controller);
  _config->SetValue(config);
  _target = target;
  _onClick = std::move(onClick);
}

void ChatTabButton::ChangeActive(bool isActive) {
  _switch->SetState(isActive);
}

void ChatTabButton::OnClick() {
  if (_onClick) _onClick(_target.Get(), this, _config->Value());
}

// False for a fresh map entry as well as for a pair with a destroyed half, so Refresh spawns in
// both cases.
bool ChatTabSlots::SpawnedTab::IsAlive() const {
  return Tab && Button && !Tab->Host().IsDestroyed() && !Button->Host().IsDestroyed();
}

namespace {

// True if newer private channels have taken the tab. One in which a player has blocked the other has none.
bool HasLostItsPlace(const ChatConfig* channel, const IChatController::Configs& channels) {
  const auto* open = dynamic_cast<const PrivateChatConfig*>(channel);
  const auto isOpen = [&](const auto& other) { return other->Key() == open->Key(); };
  // The null test has to stand first, since isOpen dereferences open. Channels other than private
  // ones end here.
  if (open == nullptr || std::ranges::any_of(channels, isOpen)) return false;
  const auto* logic = FindService<PrivateChatLogic>();
  return !logic->IsPlayerBanned(open->PlayerId) && !logic->IsPlayerBannedBy(*open);
}

}  // namespace

void ChatTabSlots::Refresh() {
  auto* chats = FindService<IChatController>();
  IChatController::Configs channels = chats->GetChats();
  if (HasLostItsPlace(_open.get(), channels)) {
    // Puts the channel back and reads the list again. With the old list the loop would pass over
    // it, and the cleanup at the end would destroy the tab that the player has open.
    chats->AddTemporaryChat(_open);
    channels = chats->GetChats();
  }
  std::set<std::string> keys;
  int position = 0;
  for (const Config& config : channels) {
    keys.insert(config->Key());
    SpawnedTab& spawned = _spawned[config->Key()];
    if (spawned.IsAlive()) {
      IChatTabController* controller = chats->GetControllerForTab(*config);
      spawned.Tab->Setup(controller, config);
      spawned.Button->SetController(controller);
    } else if (!Spawn(spawned, config)) {
      // The key is already recorded, so the empty entry survives the cleanup and the next Refresh
      // tries again. The position does not advance: if the second of three channels fails, the
      // other two get 0 and 1.
      continue;
    }
    spawned.Tab->Host().SetSiblingIndex(position);
    spawned.Button->Host().SetSiblingIndex(position++);
  }
  std::erase_if(_spawned, [&](const auto& entry) {
    if (keys.contains(entry.first)) return false;
    if (entry.second.Tab) entry.second.Tab->Host().Destroy();
    if (entry.second.Button) entry.second.Button->Host().Destroy();
    return true;
  });
}

bool ChatTabSlots::Spawn(SpawnedTab& spawned, const Config& config) {
  auto& chats = *FindService<IChatController>();
  const auto tab = chats.GetChatTabTemplate(*config);
  if (!tab || tab->GetComponent<ChatTab>() == nullptr) {
    Services::Log()->Warning("missing chat tab component in chat tab template", {}, &Host());
    return false;
  }
  const auto button = chats.GetChatTabButtonTemplate(*config);
  if (!button || button->GetComponent<ChatTabButton>() == nullptr) {
    Services::Log()->Warning(button ? "missing chat tab component" : "missing chat tab template", {}, &Host());
    return false;
  }
  // Both templates have been checked by now, so a missing one leaves no half of a pair behind.
  IChatTabController* controller = chats.GetControllerForTab(*config);
  spawned.Tab = ResourceManager::InstantiateInactive(*tab, _tabsParent.Get()).GetComponent<ChatTab>();
  spawned.Tab->Setup(controller, config);
  SceneObject& made = ResourceManager::InstantiateInactive(*button, _tabButtonsParent.Get());
  spawned.Button = made.GetComponent<ChatTabButton>();
  spawned.Button->Setup(
      controller, config, spawned.Tab.Get(),
      [this](ChatTab* target, ChatTabButton* source, const Config& channel) { ShowChatTab(target, source, channel); });
  spawned.Button->ChangeActive(false);
  // The button is enabled only once it has its values and its callback.
  made.SetActive(true);
  return true;
}

void ChatTabSlots::ShowChatTab(ChatTab* tab, ChatTabButton* button, const Config& config) {
  if (tab == nullptr || button == nullptr || !config) return;
  // Disabling the old tab runs its Leave, which marks its last message as read. The old button is
  // refreshed after that, so its views can pick up the new state. A tab shown again stays enabled
  // and its visit goes on.
  if (_currentTab && _currentTab.Get() != tab) _currentTab->Host().SetActive(false);
  if (_currentButton) {
    _currentButton->Refresh();
    _currentButton->ChangeActive(false);
  }
  _open = config;
  _currentTab = tab;
  _currentButton = button;
  tab->Host().SetActive(true);
  button->ChangeActive(true);
  ScrollToButton();
  if (OnChatChanged) OnChatChanged(*tab, config);
}

void ChatTabSlots::ScrollToButton() {
  // A request made while this component is not running is dropped; OnEnable makes it again.
  if (_buttonsScroll && IsRunning()) StartSequence(ScrollAfterLayout());
}

Sequence ChatTabSlots::ScrollAfterLayout() {
  co_await NextFrame();
  if (!_currentButton) co_return;
  Positioning::ScrollToCenterTarget(_buttonsScroll.Get(), &_currentButton->Host(), ScrollAxis::Horizontal);
}

bool ChatTabSlots::Open(const Config& config) {
  const auto found = config ? _spawned.find(config->Key()) : _spawned.end();
  if (found == _spawned.end() || !found->second.IsAlive()) return false;
  ShowChatTab(found->second.Tab.Get(), found->second.Button.Get(), config);
  return true;
}

void ChatTabSlots::OpenMyGuildTab() {
  // Tabs are found by key, so a config made on the spot will do. If the guild has no living tab,
  // nothing changes.
  Open(std::make_shared<MyChatConfig>());
}

}  // namespace Zemlo
