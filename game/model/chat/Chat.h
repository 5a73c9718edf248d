#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/FunctionRef.h"
#include "framework/data/Map.h"
#include "game/model/chat/ChatEntry.h"

namespace Zemlo {

// The messages of all channels. `validFunc` selects a channel's messages. Lists are sorted oldest first.
class Chat : public Map<std::string, ChatEntry> {
 public:
  using Entry = std::shared_ptr<ChatEntry>;
  using List = std::vector<Entry>;
  using ValidFunc = FunctionRef<bool(const ChatEntry&)>;

  List GetAll(ValidFunc validFunc);
  Entry GetLastMessage(ValidFunc validFunc);
  std::int32_t GetMessagesCount(ValidFunc validFunc);
  std::int32_t GetUnreadMessagesCount(std::uint64_t lastMessageTimestamp, ValidFunc validFunc, std::int64_t myPlayerId);

  // Returns the newest messages. If grouping is enabled, consecutive join or leave messages are grouped under the
  // newest one.
  using Map::Get;
  List Get(std::int32_t count, ValidFunc validFunc);
  Entry GetMessage(std::int32_t messageCount, ValidFunc validFunc);

  static bool GroupMessages();
  static bool CanGroupMessage(const ChatEntry* first);
  static bool CanGroupMessages(const ChatEntry* first, const ChatEntry* second);
  static bool IsSameSubTypeToGroup(SpecialChatMessageSubtype first, SpecialChatMessageSubtype second);

  void Clear() override;

 protected:
  void OnUpdate() override { _byTime.reset(); }

 private:
  const List& ByTime();

  std::optional<List> _byTime;
};

class ChatPinnedMessage : public Map<std::string, ChatEntry> {
 public:
  using Map::Get;
  std::shared_ptr<ChatEntry> Get() const;  // null if nothing is pinned

 protected:
  // A new pin replaces the previous one.
  void OnUpdate() override { ClearWhenKeysAreDifferentOnce = true; }
};

class TranslatedChatEntry : public Bridge {
 public:
  Primitive<std::string> Message;
};

class TranslatedChat : public Map<std::string, TranslatedChatEntry> {
 public:
  std::shared_ptr<TranslatedChatEntry> GetTranslated(const ChatEntry* entry) const;
};

class ChatWriting : public Bridge {
 public:
  Primitive<std::int64_t> PlayerId;  // the player who is typing
};

// The id of a player who has blocked private messages.
struct PrivateChatBlocked : Primitive<std::int64_t, PrivateChatBlocked>, IEventData {};

}  // namespace Zemlo
