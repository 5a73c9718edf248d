/*
 * Shows the newest part of one channel's messages and decides at each refresh whether the view
 * stays at the end or at the message being read. RefreshChat is the centre: it works out how many
 * messages to show, has ShowSlots rebuild the list, then settles the scroll position and marks the
 * channel as read. A successful pull and a sent message both go through it. Open, Return and Leave
 * bracket a visit, whose snapshot of the last read message must exist before anything is marked,
 * because the marker of new messages is placed from it.
 */
#include "game/chat/panels/screen/ChatTab.h"

#include "engine/base/Type.h"
#include "engine/controls/SightGuard.h"
#include "engine/math/Random.h"
#include "engine/math/Saturated.h"
#include "engine/ui/layout/Layout.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/layout/Positioning.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/chat/panels/screen/ChatSlots.h"
#include "game/chat/panels/screen/PullScrollBehaviour.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(ChatTab, Component) {
  Field("_chatSlots", &ChatTab::_chatSlots);
  Field("_scrollRect", &ChatTab::_scrollRect);
  Field("_newMessagesMarker", &ChatTab::_newMessagesMarker);
  Field("_emptySwitch", &ChatTab::_emptySwitch);
  Field("_pullScroll", &ChatTab::_pullScroll);
  Field("_pivotSwitch", &ChatTab::_pivotSwitch).Optional();
  Field("_welcomeMessageSwitch", &ChatTab::_welcomeMessageSwitch).Optional();
  Field("_sayHelloSwitch", &ChatTab::_sayHelloSwitch).Optional();
  Field("_loading", &ChatTab::_loading).Optional();
  Field("_controllerProperty", &ChatTab::_controllerProperty);
  Field("_configProperty", &ChatTab::_configProperty);
  Handler("OnClickSayHello", &ChatTab::OnClickSayHello);
}

namespace {

constexpr float NearTheEnd = 24;  // canvas units
// The rest can be pulled in again. A chat that stays open for long must not get slow.
constexpr std::int32_t MaxMessagesAtEnd = 60;
constexpr std::int64_t FollowUpSeconds = 300;  // between messages shown as one group

// Groups only plain messages. From one sender, 299 seconds apart still continue a group and 300
// start a new one. The gap is measured from the previous message, not from the first of the group.
bool Continues(const ChatEntry& previous, const ChatEntry& entry) {
  return previous.Type.Value() == ChatMessageType::Normal && entry.Type.Value() == ChatMessageType::Normal &&
         previous.SenderId.Value() == entry.SenderId.Value() &&
         entry.TimestampSeconds - previous.TimestampSeconds < FollowUpSeconds;
}

}  // namespace

void ChatTab::Setup(IChatTabController* controller, std::shared_ptr<const ChatConfig> config) {
  _controller = controller;
  _chatConfig = std::move(config);
  _isMyGuild = dynamic_cast<const MyChatConfig*>(_chatConfig.get()) != nullptr;
  _controllerProperty->SetValue(_controller);
  _configProperty->SetValue(_chatConfig);
  UpdateSayHelloContent();
}

void ChatTab::Open() {
  if (_controller) _controller->Init();
  BeginVisit();
  ShowLastMessage();
  StartSequence(ScrollToNewMessages());
  _pullScroll->Setup([this] { return PullChatMessages(); });
  if (_controller) _controller->MarkChatTabAsSeen();
  if (!Services::Initialized()) return;
  Services::Core()->EventsHub->Rise(
      std::make_shared<ChatTabOpenedEventData>(_controller, _chatConfig, RectTransformExtensions::WorldRect(Host())));
}

void ChatTab::Return() {
  if (_controller) _controller->Init();
  BeginVisit();
  RefreshChat(/*initialSetup=*/false);
}

// The clock may be a second behind the newest message.
void ChatTab::BeginVisit() {
  // A visit in progress keeps its first snapshot, so a second call cannot move the marker past
  // messages that were new on arrival.
  if (_visit || !_controller) return;
  const auto newest = _controller->GetLastMessage();
  const std::int64_t now = SaturatedProduct(GameServices::GetCurrentTimestamp(), std::nano::den);
  _visit = {.Read = _controller->GetLastReadMessageTimestamp(),
            .Came = std::max(static_cast<std::uint64_t>(now), newest ? newest->TimestampNano : 0)};
}

// A private chat has to ask for them after a reconnection. They are new to a player who has been here all the time,
// too.
void ChatTab::LoadMissedMessages() {
  if (_controller) _controller->Init();
  if (!_visit) return;
  // BeginVisit returns early while a visit exists, so the old one has to go first. The new
  // snapshot moves Came forward to cover the missed messages and clears IsMarked, so the view can
  // go to the marker once more.
  _visit.reset();
  BeginVisit();
}

void ChatTab::Leave() {
  // Must come before the reset, since marking needs a visit.
  MarkLastMessageRead();
  _visit.reset();
}

// Does nothing while the player does not see the channel.
void ChatTab::MarkLastMessageRead() {
  if (_visit && _controller && Services::Initialized()) _controller->MarkLastMessageRead();
}

// Scrolling.

Sequence ChatTab::ScrollToNewMessages() {
  co_await NextFrame();
  co_await NextFrame();
  if (!_newMessagesMarker->IsActive()) {
    ShowLastMessage();
    co_return;
  }
  Positioning::ScrollToCenterTarget(_scrollRect.Get(), _newMessagesMarker.Get(), ScrollAxis::Vertical);
  // Centring the marker can leave the end far below. The flag then drops, so a change of the rect
  // does not pull the view away from the marker.
  _followsEnd = IsAtEnd();
}

void ChatTab::ShowLastMessage() {
  _followsEnd = true;
  _scrollRect->SetVerticalPosition(0);
}

void ChatTab::OnRectChanged() {
  if (IsRunning() && _followsEnd) _scrollRect->SetVerticalPosition(0);
}

// Also while only the last message is cut off.
bool ChatTab::IsAtEnd() const {
  const auto& slots = _chatSlots->SpawnedSlots();
  const Rect view = _scrollRect->ViewBounds();
  const float last = slots.empty() || !slots.back() ? 0 : slots.back()->Host().Rect().Height();
  // The slack is the last slot's height, but at most a quarter of the view and at least
  // NearTheEnd. In a view 400 high, a last slot of 60 allows 60, one of 300 allows 100 and one of
  // 10 allows 24. Y grows upwards, so content that reaches further down has the smaller Bottom.
  return _scrollRect->ContentBounds().Bottom() > view.Bottom() - std::max(NearTheEnd, std::min(last, view.Height / 4));
}

ChatTab::Held ChatTab::FindHeld() const {
  const float top = RectTransformExtensions::WorldRect(_scrollRect->Viewport()).Top();
  for (const Ref<Component>& slot : _chatSlots->SpawnedSlots()) {
    if (!slot) continue;
    const float slotTop = RectTransformExtensions::WorldRect(slot->Host()).Top();
    if (slotTop <= top) return {dynamic_cast<ChatSlotBase&>(*slot).TimestampNano(), slotTop};
  }
  return {};
}

void ChatTab::Restore(const Held& held) {
  for (const Ref<Component>& slot : _chatSlots->SpawnedSlots()) {
    if (!slot || dynamic_cast<ChatSlotBase&>(*slot).TimestampNano() != held.Message) continue;
    const RectTransform& content = _scrollRect->Content()->Rect();
    const float moved = RectTransformExtensions::WorldRect(slot->Host()).Top() - held.Top;
    const float scale = content.WorldCorners()[1].Y - content.WorldCorners()[0].Y;
    if (scale <= 0) return;
    // The ratio of the content's two heights turns a world distance into content units. If the
    // slot now sits 90 higher and content 1000 units high covers 1500 in the world, the shift is
    // -90 * 1000 / 1500 = -60, back down to its old place.
    _scrollRect->ShiftContent({0, -moved * content.Height() / scale});
    return;
  }
}

// The list.

void ChatTab::RefreshChat(bool initialSetup) {
  // Has to be asked before the slots change: a new message would push the end down and make a
  // player at the bottom look scrolled up.
  _followsEnd = initialSetup || IsAtEnd();
  const std::int32_t before = _serverMessagesCount;
  _serverMessagesCount = _controller ? _controller->GetMessagesCount() : 0;
  // Grows with the channel, so the oldest message shown stays in the list: 30 of 50 becomes 33 of
  // 53 when three arrive.
  _messagesCount = std::min(initialSetup ? START_MESSAGES_COUNT : _messagesCount + _serverMessagesCount - before,
                            _serverMessagesCount);
  if (_followsEnd) _messagesCount = std::min(_messagesCount, MaxMessagesAtEnd);
  // Taken before ShowSlots, while the old positions still hold. Restore compares with them only
  // after the forced layout has produced the new ones.
  const Held held = _followsEnd ? Held() : FindHeld();
  ShowSlots(initialSetup);
  // From here the view goes to the marker at most once per visit, which covers messages that
  // arrive after Open's own scroll has finished.
  if (_visit && !_visit->IsMarked && _newMessagesMarker->IsActive()) {
    _visit->IsMarked = true;
    if (_followsEnd) StartSequence(ScrollToNewMessages());
  }
  Layout::ForceRebuild(*_scrollRect->Content());
  if (_followsEnd) {
    _scrollRect->SetVerticalPosition(0);
    const bool isGuarded = _chatSlots->Host().GetComponent<SightGuard>() != nullptr;
    // A new message has moved the others.
    if (isGuarded && !initialSetup && _serverMessagesCount != before) SightGuard::Restart(_chatSlots->Host());
  } else {
    Restore(held);
  }
  if ((initialSetup || before <= MIN_MESSAGES_COUNT || _messagesCount < _serverMessagesCount) &&
      !_pullScroll->IsUpdating()) {
    _pullScroll->UpdateFinished(_serverMessagesCount > MIN_MESSAGES_COUNT);
  }
  UpdateSayHelloContent();
  MarkLastMessageRead();
}

void ChatTab::ShowSlots(bool initialSetup) {
  const Root& root = Live();
  auto entries = _controller ? _controller->Get(_messagesCount) : IChatTabController::Entries();
  FindService<IChatController>()->DownloadInfoForMessages(entries, initialSetup);
  const std::size_t confirmed = entries.size();
  std::vector<ChatOutbox::Message> outgoing;
  if (_chatConfig) outgoing = FindService<ChatOutbox>()->GetMessages(*_chatConfig);
  for (const auto& message : outgoing) entries.push_back(message->Entry);

  const auto pinned = root.ChatPinnedMessage ? root.ChatPinnedMessage->Get() : nullptr;
  Ref<SceneObject> pinnedSlot;
  _chatSlots->Setup(entries, [&](ChatSlotBase& slot, int at) {
    const auto index = static_cast<std::size_t>(at);
    const auto& entry = entries[index];
    const auto config = MakeChatSlotConfig(_chatConfig, entry);
    config->IsFollowUp = index > 0 && Continues(*entries[index - 1], *entry);
    // Entries past the confirmed ones come from the outbox in the same order. With 20 confirmed
    // and 2 outgoing, index 21 is outgoing[1].
    if (index >= confirmed) config->Outgoing = outgoing[index - confirmed];
    slot.Setup(config);
    slot.ShowLoading(config->Outgoing != nullptr);
    const bool isBroadcast =
        entry->Type.Value() == ChatMessageType::GmAll || entry->Type.Value() == ChatMessageType::DeputyAll;
    if (isBroadcast && pinned && pinned->TimestampNano == entry->TimestampNano) pinnedSlot = &slot.Host();
  });
  // The bar with the pinned message reads PinnedChatSlot from this same config object. The slot
  // may differ after a rebuild, or be null if the message is not in the list, so the property is
  // refreshed to make the bar look again.
  if (const auto* myChat = dynamic_cast<const MyChatConfig*>(_chatConfig.get())) {
    myChat->PinnedChatSlot = pinnedSlot;
    _controllerProperty->Refresh();
  }

  const bool isLoading = _controller && _controller->IsLoading();
  // Without entries, one of three states applies: loading while the controller loads, else the
  // empty state for the player's own guild or the welcome for other channels. Unsent messages
  // count as entries.
  _emptySwitch->SetState(entries.empty() && _isMyGuild && !isLoading);
  SetStateSafe(_loading, entries.empty() && isLoading);
  SetStateSafe(_pivotSwitch, entries.size() > static_cast<std::size_t>(MIN_MESSAGES_COUNT));
  SetStateSafe(_welcomeMessageSwitch, entries.empty() && !_isMyGuild && !isLoading);
  ShowNewMessagesMarker(entries);
}

// Above the first message that was unread when the player came. What arrives later is read at once.
void ChatTab::ShowNewMessagesMarker(const std::vector<std::shared_ptr<ChatEntry>>& entries) {
  // With Read 100 and Came 200, entries of other players at 90, 150 and 250 put the marker at
  // index 1, above the one at 150. If the channel was never read, no marker appears.
  const auto first = std::ranges::find_if(entries, [&](const auto& entry) {
    return _visit && _visit->Read && entry->TimestampNano > *_visit->Read && entry->TimestampNano <= _visit->Came &&
           entry->SenderId.Value() != MyPlayerId();
  });
  _newMessagesMarker->SetActive(first != entries.end());
  if (first != entries.end()) _newMessagesMarker->SetSiblingIndex(static_cast<int>(first - entries.begin()));
}

void ChatTab::CloseAllMenus() {
  _chatSlots->ExecuteOnEach<ChatSlotBase>([](ChatSlotBase& slot) { slot.HideMenus(); });
}

// Older messages.

bool ChatTab::PullChatMessages() {
  const auto shown = _controller ? _controller->Get(_messagesCount) : IChatTabController::Entries();
  // Also covers a missing controller, so the code below can use it unchecked.
  if (shown.empty()) return false;
  _messagesCount += PULL_MESSAGES_COUNT;
  const std::int32_t before = _controller->GetMessagesCount();
  const auto answer = GameServices::Game()->ChatActions->GetGuildChat(shown.front()->InternalKey(), _controller.Get());
  answer.Then(this, [this, before] { OnPulled(before); });
  answer.Catch(this, [this] { _pullScroll->UpdateFinished(true); });
  return true;
}

void ChatTab::OnPulled(std::int32_t countBefore) {
  RefreshChat(/*initialSetup=*/false);
  const std::int32_t count = _controller ? _controller->GetMessagesCount() : 0;
  // Relies on the refresh above, which has capped _messagesCount by the server count. Showing 20
  // of 20, a pull that fetches 5 ends at 25 of 25 and reports more, because the channel grew. If
  // the next one fetches none, it reports the end.
  const bool hasMore = count > countBefore || count > _messagesCount;
  _pullScroll->UpdateFinished(hasMore);
}

// Writing.

void ChatTab::SendChatMessage(const std::string& message, std::vector<std::int64_t> mentionTags) {
  FindService<ChatOutbox>()->Send(_chatConfig, message, std::move(mentionTags));
  RefreshChat(/*initialSetup=*/false);
  ShowLastMessage();
}

void ChatTab::UpdateSayHelloContent() {
  if (_controller) _controller->UpdateSayHello();
  SetStateSafe(_sayHelloSwitch, _controller && _controller->SayHelloIsEnabled() && !_controller->DidSayHello());
}

void ChatTab::OnClickSayHello() {
  if (!_controller || _controller->DidSayHello()) return;
  // Marked before sending, because the refresh inside SendChatMessage sets the switch again and
  // must find the greeting said.
  _controller->MarkHelloAsSaid();
  SendChatMessage(ClientStringsExt::Translate("T_CHAT_HELLO_" + std::to_string(Random::Shared().Integer(1, 4))), {});
}

}  // namespace Zemlo
