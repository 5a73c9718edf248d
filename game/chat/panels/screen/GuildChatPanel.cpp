/*
 * Runs the guild chat screen around one current tab and the channel config it belongs to. A
 * requested channel goes through OpenTab to RefreshTabs, which asks the tab slots to open it. The
 * slots report the tab through the callback set in Awake, and ShowChatTab, the one place that sets
 * a tab, stores it and refreshes the chat. Data events take the shorter path through RefreshSoon
 * to RefreshChat. Typed text, leaders' messages and the keyboard lift all act on the same tab,
 * which may be null between these steps.
 */
#include "game/chat/panels/screen/GuildChatPanel.h"

#include <ranges>

#include "engine/base/Type.h"
#include "engine/draw/Window.h"
#include "engine/ui/Screen.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/chat/input/ChatMentions.h"
#include "game/chat/panels/screen/ChatTab.h"
#include "game/chat/panels/screen/ChatTabSlots.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/chat/IChatController.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/model/session/Setup.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/identity/OnlineMarkers.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(GuildChatPanel, GamePanel) {
  Field("_inputField", &GuildChatPanel::_inputField);
  Field("_chatContainer", &GuildChatPanel::_chatContainer);
  Field("_onlineLabel", &GuildChatPanel::_onlineLabel);
  Field("_pasteMenuSwitch", &GuildChatPanel::_pasteMenuSwitch);
  Field("_gmMessageButtonSwitch", &GuildChatPanel::_gmMessageButtonSwitch);
  Field("_gmMessageButtonCooldownSwitch", &GuildChatPanel::_gmMessageButtonCooldownSwitch);
  Field("_gmMessageCooldownInfoSwitch", &GuildChatPanel::_gmMessageCooldownInfoSwitch);
  Field("_cooldownTimer", &GuildChatPanel::_cooldownTimer);
  Field("_tabsSlots", &GuildChatPanel::_tabsSlots);
  Field("_chatTabConfigProperty", &GuildChatPanel::_chatTabConfigProperty).Optional();
  Handler("SendChatMessage", static_cast<void (GuildChatPanel::*)()>(&GuildChatPanel::SendChatMessage));
  Handler("SendGuildMasterMessage", &GuildChatPanel::SendGuildMasterMessage);
  Handler("OpenPasteMenu", &GuildChatPanel::OpenPasteMenu);
  Handler("PasteFromClipboard", &GuildChatPanel::PasteFromClipboard);
}

namespace {

constexpr float CooldownInfoSeconds = 3;

// Empty text is blank too, since the search then finds nothing. Only these four characters count
// as blank, so a non-breaking space is text.
bool IsBlank(const std::string& text) {
  return text.find_first_not_of(" \t\r\n") == std::string::npos;
}

}  // namespace

// Opening.

void GuildChatPanel::Awake() {
  const Root& root = Live();
  _inputField->SetCharacterLimit(root.Setup ? root.Setup->ChatMaxLen.Value() : 0);
  // Read once, before LateUpdate moves the container. Each lift is added to this value and not to
  // the current offset, so lifts don't add up.
  _restingOffset = _chatContainer->Rect().OffsetMin();
  _tabsSlots->OnChatChanged = [this](ChatTab& tab, const auto& config) { ShowChatTab(tab, config); };
}

void GuildChatPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  _inputField->OnShowKeyboard().Subscribe(this, &GuildChatPanel::OnKeyboardChange);
  // A draft survives when the player comes back to the panel, but not when it is opened anew.
  if (!IsSetUpAgain()) _inputField->SetText("");
  StartSequence(UpdateOnlineMarker());
  RefreshTabs();
  RefreshSoon();  // the open tab has begun to load by then
}

void GuildChatPanel::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  _cooldownCheck.Cancel();
  // Must run while _currentTab is still set, because the tab has menus of its own to close.
  // _currentTabConfig is kept, so the next RefreshTabs can reopen the same channel.
  CloseAllMenus();
  _currentTab = nullptr;
}

void GuildChatPanel::ShowChannel(const std::shared_ptr<const ChatConfig>& channel) {
  if (!channel) return;
  PanelsManager* panels = PanelsManager::Instance();
  FindService<IChatController>()->AddTemporaryChat(channel);
  auto* shown = PanelsManager::GetShowedPanel<GuildChatPanel>(PanelType::GuildChat);
  // The search runs from the top of the stack down. With Main, GuildChat, Profile, Confirm it
  // passes Confirm and Profile and stops at GuildChat.
  const std::vector<Halvik::PanelType> stack = panels->BackStack();
  const auto chat = std::ranges::find(stack | std::views::reverse, Halvik::PanelType(PanelType::GuildChat));
  if (shown == nullptr || chat == stack.rend()) {  // a panel that is closing is still shown
    PanelsManager::Show(PanelType::GuildChat, std::make_shared<GuildChatPanelConfig>(channel));
    return;
  }
  // In reverse order the previous element is the panel directly above the chat, Profile in the
  // stack above. With the chat on top there is none, and std::prev would step out of the range.
  if (chat != stack.rbegin()) panels->ClosePanel(*std::prev(chat), true);
  shown->OpenTab(GuildChatPanelConfig(channel));
}

void GuildChatPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  if (IsSetUpAgain()) return;  // the player comes back to the tab that was open
  _tabsSlots->Leave();
  // A null config, or one of another type, opens nothing here and leaves the choice to
  // RefreshTabs.
  if (const auto* channel = dynamic_cast<const GuildChatPanelConfig*>(config.get())) OpenTab(*channel);
}

void GuildChatPanel::OpenTab(const GuildChatPanelConfig& config) {
  // Asking for the channel that is already open keeps its tab and the draft.
  if (_currentTab && IsOpen(config.CurrentTab.get())) return;
  _inputField->SetText("");
  _currentTabConfig = config.CurrentTab;
  // Without this RefreshTabs would keep the old tab, since it opens one only when there is none. A
  // null config is fine here and ends up as the player's own guild chat.
  _currentTab = nullptr;
  RefreshTabs();
}

bool GuildChatPanel::IsOpen(const ChatConfig* channel) const {
  // Compares keys, since separate config objects can describe the same channel.
  return channel != nullptr && _currentTabConfig && _currentTabConfig->Key() == channel->Key();
}

void GuildChatPanel::RequestRefreshedData() {
  GameServices::Game()->ChatActions->GetGuildChat();
  if (_currentTab && _currentTab->IsRunning()) _currentTab->LoadMissedMessages();
}

void GuildChatPanel::ChangeVisibility(bool visible) {
  GamePanel::ChangeVisibility(visible);
  if (!_currentTab || !_currentTab->IsRunning()) return;
  if (visible) {
    _currentTab->Return();
  } else {
    _currentTab->Leave();
  }
}

void GuildChatPanel::RefreshTabs() {
  _tabsSlots->Refresh();
  // Tested after the slots have refreshed, so that a tab whose object is gone by then is dropped
  // and its channel opened again. A living tab is left as it is.
  if (!_currentTab || _currentTab->Host().IsDestroyed()) {
    _currentTab = nullptr;
    if (!_currentTabConfig) _currentTabConfig = std::make_shared<MyChatConfig>();
    if (!_tabsSlots->Open(_currentTabConfig)) {
      _currentTabConfig = std::make_shared<MyChatConfig>();
      _inputField->SetText("");  // written for the tab that is gone, as would be what follows
      _inputField->DeactivateInputField();
      _tabsSlots->OpenMyGuildTab();
    }
  }
  if (_chatTabConfigProperty) _chatTabConfigProperty->SetValue(_currentTabConfig);
}

void GuildChatPanel::ShowChatTab(ChatTab& tab, const std::shared_ptr<const ChatConfig>& config) {
  // Must come before the config is replaced, or the new channel would be compared with itself and
  // the old draft would stay.
  if (!IsOpen(config.get())) _inputField->SetText("");
  // Set before RefreshChat, which calls RefreshTabs again. With no tab set, that call would open
  // the channel a second time.
  _currentTab = &tab;
  _currentTabConfig = config;
  CloseAllMenus();
  RefreshChat(/*initialSetup=*/true);
}

void GuildChatPanel::RefreshSoon() {
  EventThrottler::OncePerFrame<Chat>(
      [this] {
        // The callback runs later than the event, so the panel may have been left by then, even if
        // it is still running.
        const bool isLeft = !PanelsManager::Instance()->FindConfig(PanelType::GuildChat);
        if (IsRunning() && !isLeft) RefreshChat(/*initialSetup=*/false);
      },
      this);
}

void GuildChatPanel::RefreshChat(bool initialSetup) {
  RefreshTabs();
  if (!_currentTab) return;
  _currentTab->RefreshChat(initialSetup);
  SetupGmMessageButton();
}

void GuildChatPanel::CloseAllMenus() {
  _gmMessageCooldownInfoSwitch->SetState(false);
  _pasteMenuSwitch->SetState(false);
  if (_currentTab) _currentTab->CloseAllMenus();
}

Sequence GuildChatPanel::UpdateOnlineMarker() {
  while (true) {
    auto* markers = FindService<OnlineMarkers>();
    // Guild and service are looked up on each pass, so joining or leaving a guild shows within
    // about a second.
    const std::int64_t guild = MyGuildId();
    _onlineLabel->SetText(markers == nullptr || guild == 0 ? 0 : markers->GuildOnlineCounter(guild));
    co_await Seconds(1);
  }
}

// Writing.

void GuildChatPanel::SendChatMessage() {
  if (!IsBlank(_inputField->Text())) SendChatMessage(std::string(_inputField->Text()));
}

void GuildChatPanel::SendChatMessage(const std::string& message) {
  // Without a tab the message is not sent and the text stays in the field.
  if (!_currentTab) return;
  // The mentions are taken before the field is cleared. A field without this component sends an
  // empty list.
  auto* mentions = _inputField->Host().GetComponent<ChatMentions>();
  _currentTab->SendChatMessage(message,
                               mentions == nullptr ? std::vector<std::int64_t>() : mentions->TakeMembersToMention());
  _inputField->SetText("");
}

void GuildChatPanel::OpenPasteMenu() {
  CloseAllMenus();
  _pasteMenuSwitch->SetState(true);
}

void GuildChatPanel::PasteFromClipboard() {
  _pasteMenuSwitch->SetState(false);
  _inputField->ActivateInputField();
  // Appends the pasted text, unless the player has selected something; then the selection is left
  // as it is.
  if (!_inputField->HasSelection()) _inputField->MoveCaretToEnd();
  if (const Window* window = Screen::CurrentWindow()) _inputField->Insert(window->Clipboard());
}

// Messages to all members.

std::int64_t GuildChatPanel::GmMessageCooldownEnd() const {
  const auto guild = FindMyGuild();
  // Without a guild the result is 0, which the callers treat as no cooldown.
  return guild ? guild->GmMessageCooldownTs.Value() : 0;
}

void GuildChatPanel::SetupGmMessageButton() {
  // At most one check is pending, however often a refresh comes here.
  _cooldownCheck.Cancel();
  if (!_currentTab || !_currentTab->IsRunning()) return;
  const Root& root = Live();
  const bool isLeader =
      root.Player && (root.Player->AmIGuildMaster(root.Guilds.get()) || root.Player->AmIDeputy(root.Guilds.get()));
  _gmMessageButtonSwitch->SetState(isLeader && _currentTab->IsMyGuild());
  const std::int64_t end = GmMessageCooldownEnd();
  const bool isCoolingDown = end >= 1 && end >= GameServices::GetCurrentTimestamp();
  _gmMessageButtonCooldownSwitch->SetState(isCoolingDown);
  // The end itself still counts as cooling down, hence the extra 1. With an end of 1000 and a time
  // of 990 the check is set for 1001, when the comparison fails, the switch goes off and no
  // further check is scheduled.
  if (isCoolingDown) _cooldownCheck.Schedule(end + 1, WhileAlive(this, [this] { SetupGmMessageButton(); }));
}

void GuildChatPanel::SendGuildMasterMessage() {
  // Stops the countdown of an earlier press. Otherwise a press at 0 s and another at 2 s would
  // hide the info at 3 s instead of 5 s.
  StopSequence(_cooldownInfo);
  _gmMessageCooldownInfoSwitch->SetState(false);
  const std::int64_t end = GmMessageCooldownEnd();
  if (end >= 1 && end >= GameServices::GetCurrentTimestamp()) {
    _gmMessageCooldownInfoSwitch->SetState(true);
    _cooldownTimer->SetTimer(&GameServices::GetCurrentTimestamp, end);
    _cooldownInfo = StartSequence(HideCooldownInfo());
    return;
  }
  if (IsBlank(_inputField->Text()) || !_currentTab || !_currentTab->IsMyGuild()) return;
  const auto send = [this](bool isConfirmed) {
    // The field is read again on confirmation, as it may have been cleared meanwhile, for instance
    // by a change of tab. The text "hello" goes out as "/all hello".
    if (isConfirmed && !IsBlank(_inputField->Text())) SendChatMessage("/all " + _inputField->Text());
  };
  _inputField->DeactivateInputField();  // Enter and Escape are for the question
  PanelsManager::Show(PanelType::Confirm,
                      std::make_shared<ConfirmPanelConfig>(WhileAlive(this, send), "T_GUILD_MESSAGE_WARNING"));
}

Sequence GuildChatPanel::HideCooldownInfo() {
  co_await Seconds(CooldownInfoSeconds);
  _gmMessageCooldownInfoSwitch->SetState(false);
}

// The keyboard.

void GuildChatPanel::OnKeyboardChange(KeyboardChange& change) {
  // Only remembers the height; LateUpdate does the moving.
  _keyboardHeight = change.IsShown ? change.Height : 0;
}

// Lifts the chat above the keyboard.
void GuildChatPanel::LateUpdate() {
  float lift = 0;
  if (_keyboardHeight > 0) {
    const SceneObject& parent = *_chatContainer->Parent();
    const Rect area = RectTransformExtensions::WorldRect(parent);
    const float unitsPerPixel = area.Height > 0 ? parent.Rect().Height() / area.Height : 1;
    // Converts the part of the keyboard that covers the parent into the parent's units. A parent
    // 1000 units high and 2000 pixels tall gives 0.5 units per pixel. With its bottom at 100 and a
    // keyboard of 800 pixels, 350 units are covered, and a resting offset of 50 leaves a lift of
    // 300.
    const float height = (static_cast<float>(_keyboardHeight) - area.Bottom()) * unitsPerPixel;
    // A keyboard that ends below the resting edge needs no lift.
    lift = std::max(0.0f, height - _restingOffset.Y);
  }
  // The screen may also change below the keyboard.
  if (std::exchange(_shownLift, lift) == lift) return;
  RectTransform& rect = _chatContainer->Rect();
  // Only the lower edge moves. The upper one is passed back unchanged, so the chat gets shorter
  // and its top stays in place.
  rect.SetOffsets({_restingOffset.X, _restingOffset.Y + lift}, rect.OffsetMax());
  if (_keyboardHeight > 0 && _currentTab) _currentTab->ShowLastMessage();
}

}  // namespace Zemlo
