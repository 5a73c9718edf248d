/*
 * Answers questions about one chat channel by looking up its messages in the live data on each
 * call, and keeps what the player has read, seen or greeted in the local data. Subclasses supply
 * Channel(), which picks the messages, and ReadMarkKey(), which picks the stored read mark.
 * MarkLastMessageRead writes that mark and GetUnreadMessagesCount counts from it. The variant with
 * an id keeps its marks under that id, in settings chosen by member pointers, so one
 * implementation serves several kinds of channel.
 */
#include "game/chat/logic/ChatTabControllerBase.h"

#include "framework/net/NetworkMessage.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"

namespace Zemlo {

namespace {

bool IsNormal(const ChatEntry& message) {
  return message.Type.Value() == ChatMessageType::Normal;
}

bool IsNews(const ChatEntry& message) {
  switch (message.Type.Value()) {
    case ChatMessageType::GmAll:
    case ChatMessageType::LineInfo:
    case ChatMessageType::CritInfo:
    case ChatMessageType::DeputyAll:
      return true;
    default:
      return false;
  }
}

bool IsShownInPreview(const ChatEntry& message) {
  return IsNormal(message) || IsNews(message);
}

bool IsWritten(const ChatEntry& message) {
  const ChatMessageType type = message.Type.Value();
  return type == ChatMessageType::Normal || type == ChatMessageType::GmAll || type == ChatMessageType::DeputyAll;
}

}  // namespace

// Falls back to a shared empty list while there is no live chat, so callers always get a valid
// reference and need no null check.
const ChatMessages& ChatTabControllerBase::Messages() const {
  static const ChatMessages none;
  const auto& chat = Live().Chat;
  return chat ? chat->Of(Channel()) : none;
}

void ChatTabControllerBase::MarkLastMessageRead() {
  const Entry last = Messages().GetLastMessage();
  const auto key = ReadMarkKey();
  const auto before = GetLastReadMessageTimestamp();
  const std::uint64_t newest = last ? last->TimestampNano : before.value_or(0);  // 0: all later messages are new
  // A channel without a mark differs even from 0, so opening an empty channel stores 0. Without
  // that mark GetUnreadMessagesCount would keep answering 0 when messages arrive.
  if (!key || before == newest) return;
  GameServices::LocalData()->ChatLastReadMessages->Modify([&](auto& read) { read[*key] = newest; });
}

std::optional<std::uint64_t> ChatTabControllerBase::GetLastReadMessageTimestamp() {
  const auto key = ReadMarkKey();
  if (!key) return {};
  const auto& read = GameServices::LocalData()->ChatLastReadMessages->Get();
  const auto mark = read.find(*key);
  return mark == read.end() ? std::nullopt : std::optional(mark->second);
}

IChatTabController::Entry ChatTabControllerBase::GetLastMessageForPreview() {
  const Entry last = GetLastMessage();  // may be known only from a summary
  // If the last message is of a type that the preview leaves out, the newest suitable one in the
  // list takes its place.
  return last && IsShownInPreview(*last) ? last : Messages().GetLastMessage(IsShownInPreview);
}

IChatTabController::Entry ChatTabControllerBase::GetLastMessageOrNews() const {
  const auto& chat = Live().Chat;
  const Entry written = Messages().GetLastMessage(IsNormal);
  const Entry news = chat ? chat->GetLastMessage(IsNews) : nullptr;
  // With no written message the news is returned, even if it is null. At equal times the written
  // message wins.
  return !written || (news && news->TimestampNano > written->TimestampNano) ? news : written;
}

std::int32_t ChatTabControllerBase::GetUnreadMessagesCount() {
  const auto lastRead = GetLastReadMessageTimestamp();
  // No mark means that the channel was never marked as read. That counts as nothing unread, not as
  // everything unread.
  return lastRead ? Messages().GetUnreadMessagesCount(*lastRead, ChatMessages::Any, MyPlayerId()) : 0;
}

void ChatTabControllerBase::UpdateSayHello() {
  if (DidSayHello()) return;
  const std::int64_t me = MyPlayerId();
  // Broadcasts that the player wrote count as a greeting too, but automatic news such as LineInfo
  // does not.
  const auto isMine = [&](const ChatEntry& message) { return message.SenderId.Value() == me && IsWritten(message); };
  if (Messages().GetLastMessage(isMine)) MarkHelloAsSaid();
}

void ChatTabControllerById::Init() {
  const auto& saidHello = GameServices::LocalData()->*_marks.SaidHello;
  const auto isOther = [&](const auto& greeting) { return greeting.first != _id; };
  // Id 0 is left out because every stored greeting would then count as another channel's and be
  // erased. Looking first avoids a write when there is nothing to forget.
  if (_id != 0 && std::ranges::any_of(saidHello->Get(), isOther)) {
    saidHello->Modify([&](auto& said) { std::erase_if(said, isOther); });
  }
  // Comes after the clean-up, so a greeting found in the messages is stored for this id.
  UpdateSayHello();
}

void ChatTabControllerById::AddCustomParams(NetworkMessage& message) {
  message.Add(_parameter, _id);
}

void ChatTabControllerById::MarkChatTabAsSeen() {
  // The ids are a plain list, so this check keeps an id from being added twice.
  if (DidSeeChatTab()) return;
  (GameServices::LocalData()->*_marks.SeenWelcome)->Modify([&](auto& seen) { seen.push_back(_id); });
}

bool ChatTabControllerById::DidSeeChatTab() {
  return std::ranges::count((GameServices::LocalData()->*_marks.SeenWelcome)->Get(), _id) > 0;
}

bool ChatTabControllerById::DidSayHello() {
  const auto& said = (GameServices::LocalData()->*_marks.SaidHello)->Get();
  const auto greeting = said.find(_id);
  // An entry that holds false counts as not greeted, the same as no entry.
  return greeting != said.end() && greeting->second;
}

void ChatTabControllerById::MarkHelloAsSaid() {
  (GameServices::LocalData()->*_marks.SaidHello)->Modify([&](auto& said) { said[_id] = true; });
}

std::optional<std::int64_t> ChatTabControllerById::ReadMarkKey() const {
  return _id == 0 ? std::nullopt : std::optional(_id);
}

}  // namespace Zemlo
