#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/data/Map.h"

namespace Zemlo {

class ChatEntry;

// The newest message of a private chat.
class PrivateChat : public Bridge {
 public:
  Primitive<std::int64_t> SenderId;
  Primitive<std::int64_t> ReceiverId;
  Primitive<std::string> Message;
  Primitive<std::int64_t> Timestamp;

  // Returns the same entry until the chat is next updated.
  std::shared_ptr<ChatEntry> ConvertToChatEntry();

 protected:
  void OnUpdate() override { _entry.reset(); }

 private:
  std::shared_ptr<ChatEntry> _entry;
};

// All private chats of the player, by the other player's id.
class PrivateChats : public Map<std::int64_t, PrivateChat> {
 public:
  std::shared_ptr<ChatEntry> GetLastMessage(std::int64_t playerId) const;
};

class PlayerChatBan : public Bridge {};

// The players whom this player has blocked from sending private messages, by id.
class PlayerChatBanList : public Map<std::int64_t, PlayerChatBan> {
 public:
  void Add(std::int64_t playerId);  // locally, without a server update
};

// Access to the private chat's part of the live data. Null before the server has sent it.
struct PrivateChatDataProvider {
  static std::shared_ptr<PrivateChats> Chats();
  static std::shared_ptr<PlayerChatBanList> BanList();
};

}  // namespace Zemlo
