#include "game/model/chat/Chat.h"

#include <algorithm>

#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/model/DataProvider.h"

namespace Zemlo {

TYPE(TranslatedChatEntry, Bridge) {
  Member("msg", &TranslatedChatEntry::Message);
}
TYPE(ChatWriting, Bridge) {
  Member("p", &ChatWriting::PlayerId);
}

const Chat::List& Chat::ByTime() {
  if (_byTime) return *_byTime;
  _byTime.emplace();
  for (const auto& [key, entry] : Value()) {
    if (entry) _byTime->push_back(entry);
  }
  std::ranges::stable_sort(*_byTime, {}, [](const Entry& entry) { return entry->TimestampNano; });
  return *_byTime;
}

void Chat::Clear() {
  _byTime.reset();
  Map::Clear();
}

Chat::List Chat::GetAll(ValidFunc validFunc) {
  List valid;
  std::ranges::copy_if(ByTime(), std::back_inserter(valid), [&](const Entry& entry) { return validFunc(*entry); });
  return valid;
}

Chat::Entry Chat::GetLastMessage(ValidFunc validFunc) {
  const List& all = ByTime();
  const auto last = std::find_if(all.rbegin(), all.rend(), [&](const Entry& entry) { return validFunc(*entry); });
  return last == all.rend() ? nullptr : *last;
}

std::int32_t Chat::GetMessagesCount(ValidFunc validFunc) {
  return static_cast<std::int32_t>(
      std::ranges::count_if(ByTime(), [&](const Entry& entry) { return validFunc(*entry); }));
}

std::int32_t Chat::GetUnreadMessagesCount(std::uint64_t lastMessageTimestamp, ValidFunc validFunc,
                                          std::int64_t myPlayerId) {
  const List& all = ByTime();
  std::int32_t count = 0;
  for (auto entry = all.rbegin(); entry != all.rend() && (*entry)->TimestampNano > lastMessageTimestamp; ++entry) {
    const auto& sender = (*entry)->SenderId;
    if ((!sender.IsSent() || sender.Value() != myPlayerId) && validFunc(**entry)) ++count;
  }
  return count;
}

Chat::List Chat::Get(std::int32_t count, ValidFunc validFunc) {
  const List& all = ByTime();
  const bool isGrouping = GroupMessages();
  List heads;  // newest first
  for (auto entry = all.rbegin(); entry != all.rend() && count > 0; ++entry) {
    if (!validFunc(**entry)) continue;
    --count;
    (*entry)->GroupedMessages.clear();
    if (isGrouping && !heads.empty() && CanGroupMessages(entry->get(), heads.back().get())) {
      heads.back()->GroupedMessages.push_back(*entry);
    } else {
      heads.push_back(*entry);
    }
  }
  std::ranges::reverse(heads);
  return heads;
}

Chat::Entry Chat::GetMessage(std::int32_t messageCount, ValidFunc validFunc) {
  const List messages = Get(messageCount, validFunc);
  return messages.empty() ? nullptr : messages.front();
}

bool Chat::GroupMessages() {
  StaticData* data = DataProvider::CurrentStaticData();
  return data != nullptr && data->GameSettings->GroupChatMessages.Value();
}

bool Chat::CanGroupMessage(const ChatEntry* first) {
  return first != nullptr && first->Type.Value() == ChatMessageType::Special;
}

bool Chat::CanGroupMessages(const ChatEntry* first, const ChatEntry* second) {
  return CanGroupMessage(first) && CanGroupMessage(second) &&
         IsSameSubTypeToGroup(first->InfoType.Value(), second->InfoType.Value());
}

bool Chat::IsSameSubTypeToGroup(SpecialChatMessageSubtype first, SpecialChatMessageSubtype second) {
  using enum SpecialChatMessageSubtype;
  const auto hasLeft = [](SpecialChatMessageSubtype type) {
    return type == PlayerLeft || type == PlayerKickedManually || type == PlayerKickedForInactivity;
  };
  return first == PlayerJoined ? second == PlayerJoined : hasLeft(first) && hasLeft(second);
}

std::shared_ptr<ChatEntry> ChatPinnedMessage::Get() const {
  std::shared_ptr<ChatEntry> newest;
  for (const auto& [key, entry] : Value()) {
    if (entry && (!newest || entry->TimestampNano > newest->TimestampNano)) newest = entry;
  }
  return newest && newest->PinnedTimestamp.Value() > 0 ? newest : nullptr;
}

std::shared_ptr<TranslatedChatEntry> TranslatedChat::GetTranslated(const ChatEntry* entry) const {
  return entry == nullptr ? nullptr : Get("_" + std::to_string(entry->TimestampNano));
}

}  // namespace Zemlo
