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

// The messages of all channels. A channel is a filter that says which of them are its own; lists begin with the oldest.
class Chat : public Map<std::string, ChatEntry> {
 public:
  using Entry = std::shared_ptr<ChatEntry>;
  using List = std::vector<Entry>;
  using ValidFunc = FunctionRef<bool(const ChatEntry&)>;

  List GetAll(ValidFunc validFunc);
  Entry GetLastMessage(ValidFunc validFunc);
  std::int32_t GetMessagesCount(ValidFunc validFunc);
  std::int32_t GetUnreadMessagesCount(std::uint64_t lastMessageTimestamp, ValidFunc validFunc, std::int64_t myPlayerId);

  // The newest ones. Where the settings say so, runs of players who joined, or left, are folded into their newest.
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
  std::shared_ptr<ChatEntry> Get() const;  // none when nothing is pinned

 protected:
  // Each new pin takes the place of the old one.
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
  Primitive<std::int64_t> PlayerId;  // who is typing now
};

// The player who does not take private messages.
struct PrivateChatBlocked : Primitive<std::int64_t, PrivateChatBlocked>, IEventData {};

}  // namespace Zemlo
