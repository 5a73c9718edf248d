/*
 * Describes how private chat summaries and the ban list are read from the live data, and turns a
 * summary into the ChatEntry form that the chat tabs work with. Both collections sit directly
 * under the root, and the provider looks them up there at each call, so nothing here holds on to
 * them.
 */
#include "game/chat/logic/private_chat/PrivateChats.h"

#include "engine/math/Saturated.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"

namespace Zemlo {

TYPE(PrivateChat, Bridge) {
  Member("p1", &PrivateChat::SenderId);
  Member("p2", &PrivateChat::ReceiverId);
  Member("m", &PrivateChat::Message);
  Member("d", &PrivateChat::Timestamp);
}
TYPE(PlayerChatBan, Bridge) {}

static const Data::RootMember<PrivateChats> PrivateChatsMember("private_chats");
static const Data::RootMember<PlayerChatBanList> PlayerChatBanListMember("player_chat_banlist");

std::shared_ptr<ChatEntry> PrivateChat::ConvertToChatEntry() {
  if (_entry) return _entry;
  constexpr std::int64_t NanosecondsPerSecond = 1'000'000'000;
  _entry = std::make_shared<ChatEntry>();
  // No other line here gives the entry a time, so the key has to carry it: 1'700'000'000 seconds
  // become "_1700000000000000000". The saturated product keeps a huge timestamp at the limit
  // instead of letting it overflow.
  _entry->SetKey("_" + std::to_string(SaturatedProduct(Timestamp.Value(), NanosecondsPerSecond)));
  _entry->SenderId.Update(SenderId.Value());
  _entry->ReceiverId.Update(ReceiverId.Value());
  _entry->Message.Update(Message.Value());
  _entry->Type.Update(ChatMessageType::Normal);
  return _entry;
}

std::shared_ptr<ChatEntry> PrivateChats::GetLastMessage(std::int64_t playerId) const {
  const auto chat = Get(playerId);
  return chat ? chat->ConvertToChatEntry() : nullptr;
}

void PlayerChatBanList::Add(std::int64_t playerId) {
  PlayerChatBanList update;
  update.Append(playerId, std::make_shared<PlayerChatBan>());
  Update(update);
}

std::shared_ptr<PrivateChats> PrivateChatDataProvider::Chats() {
  return Live().Get<PrivateChats>();
}

std::shared_ptr<PlayerChatBanList> PrivateChatDataProvider::BanList() {
  return Live().Get<PlayerChatBanList>();
}

}  // namespace Zemlo
