#include "app/live/ChatView.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/controls/TextInput.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioRuntime.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "parts/core/controller/GameBridges.h"

namespace Wavecrest {

TYPE(ChatRow, Component) {
  Field("_look", &ChatRow::_look);
  Field("_sender", &ChatRow::_sender);
  Field("_text", &ChatRow::_text);
  Field("_ownText", &ChatRow::_ownText);
  Field("_news", &ChatRow::_news);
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

constexpr double SecondsBetweenNotices = 2;
constexpr double SecondsOfTyping = 3;
constexpr float NearTheEnd = 0.02f;

enum class Look { Other, Own, News };

std::string NameOfPlayer(std::int64_t id) {
  return GameServices::Game()->PlayersCache->GetPlayerName(id);
}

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

// Returns true for text messages in the guild channel.
bool IsShown(const ChatEntry& message) {
  const bool isOfGuild = message.ReceiverId.Value() == 0 && message.Guild2Id.Value() == 0 &&
                         message.EventId.Value() == 0 && message.TournamentKey.Value() == 0 &&
                         !message.IsCollectible.Value();
  const ChatMessageType type = message.Type.Value();
  const bool isText = type == ChatMessageType::Normal || type == ChatMessageType::GmAll ||
                      type == ChatMessageType::DeputyAll || NewsTag(message) != nullptr;
  return isOfGuild && isText;
}

}  // namespace

void ChatRow::Show(const ChatEntry& message) {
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
  (isMine ? _ownText : _text)->SetText(message.Message.Value());
}

void ChatView::Awake() {
  GameServices::Data()->AfterUpdateEvent().Subscribe(this, &ChatView::Refresh);
  GameServices::Subscribe<ChatWriting>(this);
}

void ChatView::OnEnable() {
  _typing->Host().SetActive(false);
  _messages.clear();
  StartSequence(Open());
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
  auto messages = chat->GetAll(IsShown);
  if (messages == _messages) return;
  const bool isFirst = _messages.empty();
  const bool isAtEnd = isFirst || _scroll->NormalizedPosition().Y < NearTheEnd;
  _messages = std::move(messages);
  _list->Setup<ChatRow>(static_cast<int>(_messages.size()), this, &ChatView::OnSetupSlot);
  if (isAtEnd) _scroll->SetVerticalPosition(0);
  if (isFirst) return;
  _typing->Host().SetActive(false);
  AudioRuntime::Play("event:/chat/message");
}

void ChatView::OnSetupSlot(const InfinityGridElement& element) {
  element.GetBehaviourAs<ChatRow>()->Show(*_messages[static_cast<std::size_t>(element.Index)]);
}

void ChatView::Send() {
  const std::string text = _input->Text();
  if (text.find_first_not_of(' ') == text.npos) return;
  _input->SetTextSilently("");
  _scroll->SetVerticalPosition(0);
  GameServices::Game()->ChatActions->SendGuildChat(text, nullptr).Catch(this, [this, text] {
    if (_input->Text().empty()) _input->SetTextSilently(text);  // restore the text for a retry
  });
}

void ChatView::OnTyping() {
  const double now = Time::RealtimeSinceStartup();
  if (_input->Text().empty() || (_lastNotice && now - *_lastNotice < SecondsBetweenNotices)) return;
  _lastNotice = now;
  GameServices::Game()->ChatActions->ReportWriting(nullptr);
}

void ChatView::OnEvent(ChatWriting& writing) {
  const std::int64_t id = writing.PlayerId.Value();
  if (!IsRunning() || id < 1 || id == MyPlayerId()) return;
  _typing->SetText(NameOfPlayer(id));
  _typing->Host().SetActive(true);
  StopSequence(_hidingTyping);
  _hidingTyping = StartSequence(HideTyping());
}

Sequence ChatView::HideTyping() {
  co_await RealSeconds(SecondsOfTyping);
  _typing->Host().SetActive(false);
}

}  // namespace Wavecrest
