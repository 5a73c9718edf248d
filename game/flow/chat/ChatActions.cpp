/*
 * Sends the chat requests and reports what came of them through promises and events. Requests that
 * belong to a channel pass through SendTo, where the tab writes its address into the message.
 * Posts and shares go on through Post, which clears PrivChatBlocked in Root, waits for the answer
 * and turns the value found there into a status. Translating, liking and pinning instead share the
 * _underWay set, which holds an action from its request until its answer and turns away repeats in
 * between.
 */
#include "game/flow/chat/ChatActions.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/NetworkEvents.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/chat/IChatController.h"
#include "game/model/Root.h"
#include "game/net/ChatRequests.h"

namespace Zemlo {

// The message is taken by value because the tab adds its parameters to it. With a null tab it goes
// out as it was built.
template <class TMessage>
Promise<> ChatActions::SendTo(Tab tab, TMessage message) const {
  if (tab) tab->AddCustomParams(message);
  return SendRequest<TMessage>(message);
}

void ChatActions::GetGuildChat() {
  static const std::optional<std::string> fromTheBeginning;
  GetGuildChat(fromTheBeginning, nullptr);
}

Promise<> ChatActions::GetGuildChat(const std::optional<std::string>& messageId, Tab tab) {
  return SendTo(tab, Messages::GuildGetChatMessage(messageId));
}

void ChatActions::ReportWriting(Tab tab) {
  Root().PrivChatBlocked.Clear();
  SendTo(tab, Messages::GuildReportWritingChat()).Then([this] { ReportIfBlocked(); });
}

Promise<ChatMessageStatus> ChatActions::SendGuildChat(const std::string& message, Tab tab,
                                                      const std::optional<std::vector<std::int64_t>>& mentionTags) {
  // An empty text resolves at once with None: no request is sent and PrivChatBlocked keeps its
  // value.
  if (message.empty()) return Promise<ChatMessageStatus>::Resolved(ChatMessageStatus::None);
  return Post(tab, Messages::GuildAddChatMessage(message, mentionTags));
}

// The answer itself carries no status here, so the status is read from Root once the request has
// been answered. Sharing methods differ only in the payload they hand over.
Promise<ChatMessageStatus> ChatActions::Post(Tab tab, Messages::GuildAddChatMessage message) const {
  Root().PrivChatBlocked.Clear();
  return SendTo(tab, std::move(message)).Then([this] {
    return ReportIfBlocked() ? ChatMessageStatus::Blocked : ChatMessageStatus::Ok;
  });
}

// PrivChatBlocked is cleared before each request, so a non-zero value came with the response.
bool ChatActions::ReportIfBlocked() const {
  const std::int64_t blocked = Root().PrivChatBlocked.Value();
  if (blocked == 0) return false;
  EventsHub& hub = *Services::Core()->EventsHub;
  hub.Rise(std::make_shared<ErrorEventData>(Game.DataProvider->StaticData->ClientStrings->Translate("I_CHAT_BLOCKED")));
  // The first event carries a translated text to show, the second the raw value for listeners that
  // need to know what was blocked.
  hub.Rise(std::make_shared<ChatBlockedEvent>(blocked));
  return true;
}

// Actions on a message.

void ChatActions::TranslateGuildChat(std::uint64_t messageId, Tab tab) {
  if (IsUnderWay(MessageAction::Translate, messageId)) return;
  TrackAction(MessageAction::Translate, messageId, SendTo(tab, Messages::GuildTranslateChatMessage(messageId)));
}

void ChatActions::LikeChatMessage(std::uint64_t messageId, std::int32_t vote, Tab tab) {
  if (IsUnderWay(MessageAction::Like, messageId)) return;
  // The answer is kept because two things hang on it: undoing the like shown early, and ending the
  // tracking.
  const Promise<> answer = SendTo(tab, Messages::ChatLikeMessage(messageId, vote));
  const auto& chat = Root().Chat;
  // A message is identified by its nanosecond timestamp, so messageId is compared with
  // TimestampNano.
  const auto isMessage = [=](const ChatEntry& entry) { return entry.TimestampNano == messageId; };
  // If the chat or the message is not loaded, nothing is shown early, but the request still counts
  // as under way.
  if (const auto message = chat ? chat->GetLastMessage(isMessage) : nullptr) {
    // Read before SetLiked changes it, since this is the value to return to if the request fails.
    const std::string before = message->Likes.Value();
    // A vote of 1 marks the message as liked by this player; -1 and 0 take the mark away.
    message->SetLiked(MyPlayerId(), vote > 0);
    ShowUntilAnswered(answer, message, &ChatEntry::Likes, before);
  }
  // Comes after the early change, so the first announcement already shows the new like.
  TrackAction(MessageAction::Like, messageId, answer);
}

void ChatActions::PinMessage(std::uint64_t messageId, bool pin) {
  if (IsUnderWay(MessageAction::Pin, messageId)) return;
  TrackAction(MessageAction::Pin, messageId, SendRequest<Messages::PinChatMessage>(messageId, pin));
}

bool ChatActions::IsUnderWay(MessageAction action, std::uint64_t messageId) const {
  // The key is the pair, so a message can be liked and pinned at the same time, but not liked
  // twice.
  return _underWay.contains({action, messageId});
}

// Views are notified now and after the answer, or after a failure has been rolled back.
void ChatActions::TrackAction(MessageAction action, std::uint64_t messageId, const Promise<>& answer) {
  // The chat is captured now, so both announcements concern the same object even if Root gets
  // another one meanwhile.
  const Done announce = [chat = Root().Chat] {
    if (chat) Services::Core()->EventsHub->RiseAs(chat);
  };
  // The set changes before the announcement, here and in the callback, because views that ask
  // IsUnderWay while handling the event must get the new state.
  _underWay.insert({action, messageId});
  announce();
  // Finally covers success and failure, so a failed action can be started again.
  answer.Finally(this, [=, this] {
    _underWay.erase({action, messageId});
    announce();
  });
}

ChatActions::Shared ChatActions::ShareCritAttack(std::int64_t battleId, std::int64_t otherGuildId, std::int32_t lineNo,
                                                 const std::optional<std::string>& name, std::int32_t shields,
                                                 Tab tab) {
  return Post(tab,
              Messages::GuildAddChatMessage(Messages::ShareCritInfo{battleId, otherGuildId, lineNo, name, shields}));
}

ChatActions::Shared ChatActions::ShareBattleLine(std::int64_t battleId, std::int64_t otherGuildId, std::int32_t lineNo,
                                                 Tab tab) {
  return Post(tab, Messages::GuildAddChatMessage(Messages::ShareBattleLineInfo{battleId, otherGuildId, lineNo}));
}

ChatActions::Shared ChatActions::SharePlayerInfo(std::int64_t playerId, Tab tab) {
  return Post(tab, Messages::GuildAddChatMessage(Messages::SharePlayerInfo{playerId}));
}

ChatActions::Shared ChatActions::ShareGuildInfo(std::int64_t guildId, Tab tab) {
  return Post(tab, Messages::GuildAddChatMessage(Messages::ShareGuildInfo{guildId}));
}

ChatActions::Shared ChatActions::ShareBattleInfo(std::int64_t battleId, Tab tab) {
  return Post(tab, Messages::GuildAddChatMessage(Messages::ShareBattleInfo{battleId}));
}

ChatActions::Shared ChatActions::ShareDeckInfo(std::uint64_t deckId, Tab tab) {
  return Post(tab, Messages::GuildAddChatMessage(Messages::ShareDeckInfo{deckId}));
}

}  // namespace Zemlo
