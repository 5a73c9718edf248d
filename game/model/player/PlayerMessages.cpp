/*
 * Binds inbox messages to their wire keys and reads the inbox through the container's cached list.
 * GetMessages() loads that cache, and the other two readers go through it.
 */
#include "game/model/player/PlayerMessages.h"

namespace Zemlo {

TYPE(PlayerMessage, Award) {
  Member("t", &PlayerMessage::Title);
  Member("msg", &PlayerMessage::Message);
  Member("s", &PlayerMessage::Sender);
  Member("exp", &PlayerMessage::ExpirationTs);
  Member("rd", &PlayerMessage::Read);
  Member("tkn", &PlayerMessage::Taken);
  Member("reward", &PlayerMessage::Reward);
  Member("show_home", &PlayerMessage::ShowHome);
  Member("a1", &PlayerMessage::HeaderAssetId);
  Member("ss", &PlayerMessage::ShowOnStart);
}

// Returns a reference to the cache itself, so a caller that needs a lasting list should copy it.
const PlayerMessages::List& PlayerMessages::GetMessages() {
  PreloadCache();
  return *Cache;
}

std::vector<std::shared_ptr<IPlayerMessage>> PlayerMessages::GetAllMessages() {
  const List& messages = GetMessages();
  return {messages.begin(), messages.end()};
}

std::shared_ptr<PlayerMessage> PlayerMessages::GetFirstUnreadMessage() {
  const List& messages = GetMessages();
  // The list is newest first, so the search runs backwards. With ids 9 (unread), 7 (unread) and 4
  // (read), it passes 4 and returns 7.
  const auto unread = std::find_if(messages.rbegin(), messages.rend(), [](const auto& one) { return !one->IsRead(); });
  return unread == messages.rend() ? nullptr : *unread;
}

}  // namespace Zemlo
