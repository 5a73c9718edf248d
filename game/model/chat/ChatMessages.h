#pragma once

#include <algorithm>
#include <compare>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/FunctionRef.h"
#include "game/model/chat/ChatEntry.h"

namespace Zemlo {

// Selects the messages of one channel. A message can belong to several.
struct ChatChannel {
  enum class Kinds { MyGuild, OtherGuild, Private, Event, Tournament, Collectibles };

  Kinds Kind = Kinds::MyGuild;
  std::int64_t Id = 0;       // of the guild, the boss battle or the national team
  std::int64_t OtherId = 0;  // private channels only, which are identified by their two players

  static ChatChannel Between(std::int64_t playerId, std::int64_t otherPlayerId) {
    return {Kinds::Private, std::min(playerId, otherPlayerId), std::max(playerId, otherPlayerId)};
  }

  auto operator<=>(const ChatChannel&) const = default;
};

// Messages sorted by time, oldest first. `validFunc` selects some of them.
class ChatMessages {
 public:
  using Entry = std::shared_ptr<ChatEntry>;
  using List = std::vector<Entry>;
  using ValidFunc = FunctionRef<bool(const ChatEntry&)>;

  static bool Any(const ChatEntry&) { return true; }

  const List& All() const { return _entries; }
  List GetAll(ValidFunc validFunc) const;
  Entry GetLastMessage(ValidFunc validFunc = Any) const;
  std::int32_t GetMessagesCount(ValidFunc validFunc) const;
  std::int32_t GetUnreadMessagesCount(std::uint64_t lastMessageTimestamp, ValidFunc validFunc,
                                      std::int64_t myPlayerId) const;
  // Returns the newest messages. If grouping is enabled, consecutive join or leave messages are grouped under the
  // newest one.
  List Get(std::int32_t count, ValidFunc validFunc = Any) const;

  void Add(const Entry& entry);
  bool Has(const ChatEntry& entry) const;

 private:
  List _entries;
};

}  // namespace Zemlo
