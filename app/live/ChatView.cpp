/*
 * Shows the guild chat as one list: received messages first, then the player's own messages that
 * are still in the ChatOutbox. ChatView::Refresh collects both, keeps them in _messages and
 * _outgoing and sets up the list, which calls OnSetupSlot for a slot so that a ChatRow draws it.
 * Data updates and outbox events lead to Refresh, and opening the view does so a frame later.
 * Sending goes through the outbox, so a new message comes back into the list by the same path.
 */
#include "app/live/ChatView.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioRuntime.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/chat/input/ChatInputField.h"
#include "game/chat/input/ChatMentions.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatSomebodyIsTypingController.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/chat/ChatConfig.h"
#include "game/shell/contracts/services/IMessageFormatter.h"
#include "game/shell/panels/GamePanel.h"
#include "parts/core/controller/GameBridges.h"

namespace Wavecrest {

// The chat's screen. Its view keeps itself up to date.
class ChatPage : public GamePanel {};

TYPE(ChatPage, GamePanel) {}
TYPE(ChatRow, Component) {
  Field("_look", &ChatRow::_look);
  Field("_sender", &ChatRow::_sender);
  Field("_text", &ChatRow::_text);
  Field("_ownText", &ChatRow::_ownText);
  Field("_news", &ChatRow::_news);
  Field("_failed", &ChatRow::_failed);
  Handler("SendAgain", &ChatRow::SendAgain);
}
TYPE(ChatView, Component) {
  Field("_list", &ChatView::_list).ListOf<ChatRow>();
  Field("_scroll", &ChatView::_scroll);
  Field("_input", &ChatView::_input);
  Field("_typing", &ChatView::_typing);
  Handler("Send", &ChatView::Send);
  Handler("OnTyping", &ChatView::OnTyping);
}

namespace {

constexpr float NearTheEnd = 0.02f;

// The order has to match the states of ChatRow::_look, which are numbered 0, 1 and 2.
enum class Look { Other, Own, News };

std::string NameOfPlayer(std::int64_t id) {
  return GameServices::Game()->PlayersCache->GetPlayerName(id);
}

// Returns null for a message that is not news, and also for special messages of other kinds, which
// IsShown then hides.
const char* NewsTag(const ChatEntry& message) {
  if (message.Type.Value() != ChatMessageType::Special) return nullptr;
  switch (message.InfoType.Value()) {
    case SpecialChatMessageSubtype::PlayerJoined:
      return "T_PLAYER_JOINED_GUILD";
    case SpecialChatMessageSubtype::PlayerLeft:
      return "T_PLAYER_LEFT_GUILD";
    default:
      return nullptr;
  }
}

bool IsShown(const ChatEntry& message) {
  const ChatMessageType type = message.Type.Value();
  return type == ChatMessageType::Normal || type == ChatMessageType::GmAll || type == ChatMessageType::DeputyAll ||
         NewsTag(message) != nullptr;
}

std::string MarkupOf(const ChatEntry& message) {
  const auto& player = GameServices::Data()->Player;
  const auto* formatter = GameServices::GetService<IMessageFormatter>();
  return formatter->FormatMessage(message.Message.Value(), player ? player->GuildId.Value() : 0);
}

IChatTabController* GuildTab() {
  return GameServices::GetService<IChatController>()->GetControllerForTab(MyChatConfig());
}

}  // namespace

void ChatRow::Show(const ChatEntry& message) {
  // A row can be reused for another message, so what an outgoing one left behind is cleared first.
  _outgoing = nullptr;
  _failed->SetActive(false);
  const std::int64_t sender = message.SenderId.Value();
  if (const char* tag = NewsTag(message)) {
    _look->SetState(Look::News);
    const std::string name = NameOfPlayer(sender);
    const FormatArgument arguments[] = {name, 0};
    _news->SetText(Localize(tag, arguments));
    return;
  }
  const bool isMine = sender == MyPlayerId();
  _look->SetState(isMine ? Look::Own : Look::Other);
  _sender->SetText(NameOfPlayer(sender));
  (isMine ? _ownText : _text)->SetText(MarkupOf(message));
}

void ChatRow::Show(const ChatOutbox::Message& message) {
  // Has to come first, as it clears _outgoing and hides _failed.
  Show(*message->Entry);
  _outgoing = message;
  _failed->SetActive(message->HasFailed);
}

void ChatRow::SendAgain() {
  GameServices::GetService<ChatOutbox>()->SendAgain(_outgoing);
}

void ChatView::Awake() {
  GameServices::Data()->AfterUpdateEvent().Subscribe(this, &ChatView::Refresh);
  GameServices::Subscribe<ChatOutboxEventData>(this);
  GameServices::Subscribe<ChatSomebodyIsTypingEventData>(this);
}

void ChatView::OnEnable() {
  _typing->SetText("");
  // An empty list makes the next Refresh count as the first: it scrolls to the end and plays no
  // sound.
  _messages.clear();
  StartSequence(Open());
}

void ChatView::OnDisable() {
  // Data can be gone by the time the view is disabled, and the tab is then left alone.
  if (GameServices::Data() != nullptr) GuildTab()->MarkLastMessageRead();
}

// Waits a frame so that the child list is enabled too.
Sequence ChatView::Open() {
  co_await NextFrame();
  Refresh();
}

void ChatView::OnRectChanged() {
  if (IsRunning()) _scroll->SetVerticalPosition(0);
}

void ChatView::Refresh() {
  const auto& chat = GameServices::Data()->Chat;
  if (!chat || !IsRunning()) return;
  auto messages = chat->Of({ChatChannel::Kinds::MyGuild}).GetAll(IsShown);
  auto outgoing = GameServices::GetService<ChatOutbox>()->GetMessages(MyChatConfig());
  const bool hasNews = messages != _messages;
  // The old _outgoing counts as well: when the last unsent message has left the outbox, its row
  // still has to go. While there are any, the list is set up on each call, as HasFailed may have
  // changed.
  if (!hasNews && outgoing.empty() && _outgoing.empty()) return;
  const bool isFirst = _messages.empty();
  // Measured before Setup changes the length of the list. Position 0 is the newest message, so
  // 0.01 still follows new ones, while 0.5 leaves the player where they were reading.
  const bool isAtEnd = isFirst || _scroll->NormalizedPosition().Y < NearTheEnd;
  _messages = std::move(messages);
  _outgoing = std::move(outgoing);
  _list->Setup<ChatRow>(static_cast<int>(_messages.size() + _outgoing.size()), this, &ChatView::OnSetupSlot);
  if (isAtEnd) _scroll->SetVerticalPosition(0);
  if (hasNews && !isFirst) AudioRuntime::Play("event:/chat/message");
}

void ChatView::OnSetupSlot(const InfinityGridElement& element) {
  auto* row = element.GetBehaviourAs<ChatRow>();
  const auto index = static_cast<std::size_t>(element.Index);
  if (index < _messages.size()) {
    row->Show(*_messages[index]);
  } else {
    // With 10 messages and 2 outgoing ones, slot 11 shows _outgoing[1].
    row->Show(_outgoing[index - _messages.size()]);
  }
}

void ChatView::Send() {
  const std::string text = _input->Text();
  _input->SetText("");
  // Puts the view at the end, so that the Refresh for the new message keeps it there.
  _scroll->SetVerticalPosition(0);
  auto* mentions = _input->Host().GetComponent<ChatMentions>();
  GameServices::GetService<ChatOutbox>()->Send(std::make_shared<MyChatConfig>(), text,
                                               mentions->TakeMembersToMention());
}

void ChatView::OnTyping() {
  // An emptied field, as after Send, does not count as typing.
  if (!_input->Text().empty()) GameServices::Game()->ChatSomebodyIsTypingController->SendWritingEvent(GuildTab());
}

void ChatView::OnEvent(ChatSomebodyIsTypingEventData&) {
  const MyChatConfig channel;
  _typing->SetText(GameServices::Game()->ChatSomebodyIsTypingController->GetFormattedTypingPlayers(&channel));
}

}  // namespace Wavecrest
