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

const ChatMessages& ChatTabControllerBase::Messages() const {
  static const ChatMessages none;
  const Root& root = Live();
  return !root.Chat ? none : root.Chat->Of(Channel());
}

void ChatTabControllerBase::MarkLastMessageRead() {
  const Entry last = Messages().GetLastMessage();
  const auto key = ReadMarkKey();
  LocalDataManager* local = GameServices::LocalData();
  const auto before = GetLastReadMessageTimestamp();
  const std::uint64_t newest = last ? last->TimestampNano : before.value_or(0);  // 0: all later messages are new
  if (!key || local == nullptr || before == newest) return;
  local->ChatLastReadMessages->Modify([&](auto& read) { read[*key] = newest; });
}

std::optional<std::uint64_t> ChatTabControllerBase::GetLastReadMessageTimestamp() {
  const auto key = ReadMarkKey();
  if (!key) return {};
  LocalDataManager* local = GameServices::LocalData();
  if (local == nullptr) return 0;
  const auto& read = local->ChatLastReadMessages->Get();
  const auto mark = read.find(*key);
  return mark == read.end() ? std::nullopt : std::optional(mark->second);
}

IChatTabController::Entry ChatTabControllerBase::GetLastMessageForPreview() {
  return Messages().GetLastMessage(IsShownInPreview);
}

IChatTabController::Entry ChatTabControllerBase::GetLastMessageOrNews() const {
  const Root& root = Live();
  const Entry written = Messages().GetLastMessage(IsNormal);
  const Entry news = !root.Chat ? nullptr : root.Chat->GetLastMessage(IsNews);
  return !written || (news && news->TimestampNano > written->TimestampNano) ? news : written;
}

std::int32_t ChatTabControllerBase::GetUnreadMessagesCount() {
  const auto lastRead = GetLastReadMessageTimestamp();
  return lastRead ? Messages().GetUnreadMessagesCount(*lastRead, ChatMessages::Any, MyPlayerId()) : 0;
}

void ChatTabControllerBase::UpdateSayHello() {
  if (DidSayHello()) return;
  const std::int64_t me = MyPlayerId();
  const auto isMine = [&](const ChatEntry& message) { return message.SenderId.Value() == me && IsWritten(message); };
  if (Messages().GetLastMessage(isMine)) MarkHelloAsSaid();
}

void ChatTabControllerById::Init() {
  LocalDataManager* local = GameServices::LocalData();
  if (local != nullptr && _id != 0) {
    const auto isOther = [&](const auto& greeting) { return greeting.first != _id; };
    if (std::ranges::any_of((local->*_marks.SaidHello)->Get(), isOther)) {
      (local->*_marks.SaidHello)->Modify([&](auto& said) { std::erase_if(said, isOther); });
    }
  }
  UpdateSayHello();
}

void ChatTabControllerById::AddCustomParams(NetworkMessage& message) {
  message.Add(_parameter, _id);
}

void ChatTabControllerById::MarkChatTabAsSeen() {
  if (LocalDataManager* local = GameServices::LocalData(); local != nullptr && !DidSeeChatTab())
    (local->*_marks.SeenWelcome)->Modify([&](auto& seen) { seen.push_back(_id); });
}

bool ChatTabControllerById::DidSeeChatTab() {
  LocalDataManager* local = GameServices::LocalData();
  return local != nullptr && std::ranges::count((local->*_marks.SeenWelcome)->Get(), _id) > 0;
}

bool ChatTabControllerById::DidSayHello() {
  LocalDataManager* local = GameServices::LocalData();
  if (local == nullptr) return false;
  const auto& said = (local->*_marks.SaidHello)->Get();
  const auto greeting = said.find(_id);
  return greeting != said.end() && greeting->second;
}

void ChatTabControllerById::MarkHelloAsSaid() {
  if (LocalDataManager* local = GameServices::LocalData())
    (local->*_marks.SaidHello)->Modify([&](auto& said) { said[_id] = true; });
}

std::optional<std::int64_t> ChatTabControllerById::ReadMarkKey() const {
  return _id == 0 ? std::nullopt : std::optional(_id);
}

}  // namespace Zemlo
