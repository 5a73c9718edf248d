#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "framework/data/Map.h"
#include "game/model/chat/ChatMessages.h"

namespace Zemlo {

// The messages of all channels. The index by time and by channel is built when it is first needed; an update then
// changes only the entries of its own messages.
class Chat : public Map<std::string, ChatEntry> {
 public:
  using Entry = ChatMessages::Entry;
  using List = ChatMessages::List;
  using ValidFunc = ChatMessages::ValidFunc;

  Chat() { UseLastUpdatedMembers = true; }

  const ChatMessages& Of(const ChatChannel& channel);
  const std::map<ChatChannel, ChatMessages>& Channels();  // those with messages

  // Queries over all channels; see ChatMessages. Prefer Of(channel), which does not visit the other channels' messages.
  List GetAll(ValidFunc validFunc) { return ByTime().GetAll(validFunc); }
  Entry GetLastMessage(ValidFunc validFunc) { return ByTime().GetLastMessage(validFunc); }
  std::int32_t GetMessagesCount(ValidFunc validFunc) { return ByTime().GetMessagesCount(validFunc); }
  std::int32_t GetUnreadMessagesCount(std::uint64_t lastMessageTimestamp, ValidFunc validFunc,
                                      std::int64_t myPlayerId) {
    return ByTime().GetUnreadMessagesCount(lastMessageTimestamp, validFunc, myPlayerId);
  }
  using Map::Get;
  List Get(std::int32_t count, ValidFunc validFunc) { return ByTime().Get(count, validFunc); }
  Entry GetMessage(std::int32_t messageCount, ValidFunc validFunc);

  static bool GroupMessages();
  static bool CanGroupMessage(const ChatEntry* first);
  static bool CanGroupMessages(const ChatEntry* first, const ChatEntry* second);
  static bool IsSameSubTypeToGroup(SpecialChatMessageSubtype first, SpecialChatMessageSubtype second);

  void Clear() override;

 protected:
  void OnUpdate() override;

 private:
  const ChatMessages& ByTime();
  void BuildIndex();
  void ForgetIndex();
  void AddToIndex(const Entry& entry);
  bool IsIndexed(const ChatEntry& entry) const;

  bool _hasIndex = false;
  ChatMessages _byTime;
  std::map<ChatChannel, ChatMessages> _byChannel;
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
