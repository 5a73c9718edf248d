/*
 * Files chat messages by time and by channel and keeps both indexes in step with the map they come
 * from. The first query after construction or a reset builds them from the whole map. Later
 * updates file new entries one by one, or drop both indexes when an entry is gone or no longer
 * held where its fields place it, and the next query rebuilds them. The remaining functions decide
 * which system messages may be grouped and look up pinned and translated messages.
 */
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

namespace {

// Calls `visit` for each channel that the entry's fields select. Filing and checking both go
// through here, so they agree on where a message belongs. Guild 5 with event 9 yields OtherGuild 5
// and Event 9; sender 7 with receiver 3 yields the private channel 3, 7.
template <class F>
void ForEachChannelOf(const ChatEntry& entry, F visit) {
  using enum ChatChannel::Kinds;
  const std::int64_t sender = entry.SenderId.Value();
  const std::int64_t receiver = entry.ReceiverId.Value();
  const std::int64_t guild = entry.Guild2Id.Value();
  const std::int64_t event = entry.EventId.Value();
  const std::int64_t team = entry.TournamentKey.Value();
  const bool isCollectible = entry.IsCollectible.Value();
  if (!isCollectible && team == 0 && event == 0 && guild == 0 && receiver == 0) visit(ChatChannel{MyGuild});
  if (isCollectible) visit(ChatChannel{Collectibles});
  if (guild != 0) visit(ChatChannel{OtherGuild, guild});
  if (event != 0) visit(ChatChannel{Event, event});
  // An event wins over a tournament key: a message with both is filed under the event.
  if (team != 0 && event == 0) visit(ChatChannel{Tournament, team});
  if (sender > 0 && receiver > 0) visit(ChatChannel::Between(sender, receiver));
}

}  // namespace

const ChatMessages& Chat::Of(const ChatChannel& channel) {
  static const ChatMessages none;
  const auto found = Channels().find(channel);
  return found == _byChannel.end() ? none : found->second;
}

const std::map<ChatChannel, ChatMessages>& Chat::Channels() {
  if (!_hasIndex) BuildIndex();
  return _byChannel;
}

const ChatMessages& Chat::ByTime() {
  if (!_hasIndex) BuildIndex();
  return _byTime;
}

void Chat::BuildIndex() {
  _hasIndex = true;
  List entries;
  for (const auto& [key, entry] : Value()) {
    if (entry) entries.push_back(entry);
  }
  // Adding in time order lets each entry go at the end of its lists instead of shifting later
  // ones.
  std::ranges::stable_sort(entries, {}, [](const Entry& entry) { return entry->TimestampNano; });
  for (const Entry& entry : entries) AddToIndex(entry);
}

void Chat::ForgetIndex() {
  _hasIndex = false;
  _byTime = {};
  _byChannel.clear();
}

void Chat::AddToIndex(const Entry& entry) {
  _byTime.Add(entry);
  ForEachChannelOf(*entry, [&](const ChatChannel& channel) { _byChannel[channel].Add(entry); });
}

bool Chat::IsIndexed(const ChatEntry& entry) const {
  bool isIndexed = _byTime.Has(entry);
  ForEachChannelOf(entry, [&](const ChatChannel& channel) {
    const auto held = _byChannel.find(channel);
    isIndexed = isIndexed && held != _byChannel.end() && held->second.Has(entry);
  });
  return isIndexed;
}

void Chat::OnUpdate() {
  if (!_hasIndex) return;
  for (const auto& [key, incoming] : GetLastUpdated()) {
    const Entry entry = Get(key);
    // The map holds the very object that came in, so it is filed. Otherwise an older object was
    // kept, and the index already shares it.
    if (entry && entry == incoming) {
      AddToIndex(entry);
    } else if (!entry || !IsIndexed(*entry)) {  // removed, or moved to another channel
      // The remaining updates can be skipped because the rebuild reads the whole map.
      ForgetIndex();
      return;
    }
  }
}

void Chat::Clear() {
  ForgetIndex();
  Map::Clear();
}

// Get returns the oldest first, so without grouping a count of 2 gives the second newest message,
// or the oldest one if there are fewer.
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
  // Joins group only with joins, while leaving and both kinds of kick mix freely. Promotions and
  // Undefined match nothing.
  return first == PlayerJoined ? second == PlayerJoined : hasLeft(first) && hasLeft(second);
}

std::shared_ptr<ChatEntry> ChatPinnedMessage::Get() const {
  std::shared_ptr<ChatEntry> newest;
  for (const auto& [key, entry] : Value()) {
    if (entry && (!newest || entry->TimestampNano > newest->TimestampNano)) newest = entry;
  }
  // The pin is tested on the newest entry alone: if that one is not pinned, the result is null
  // even when an older one is.
  return newest && newest->PinnedTimestamp.Value() > 0 ? newest : nullptr;
}

std::shared_ptr<TranslatedChatEntry> TranslatedChat::GetTranslated(const ChatEntry* entry) const {
  return entry == nullptr ? nullptr : Get("_" + std::to_string(entry->TimestampNano));
}

}  // namespace Zemlo
