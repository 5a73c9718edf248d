/*
 * Keeps one time-sorted list of shared messages and answers filtered queries on it. Add preserves
 * the order that the binary searches and the newest-first walks rely on, so an entry's
 * TimestampNano must not change while it is held.
 */
#include "game/model/chat/ChatMessages.h"

#include <algorithm>

#include "game/model/chat/Chat.h"

namespace Zemlo {

namespace {

std::uint64_t SendTimeOf(const ChatMessages::Entry& entry) {
  return entry->TimestampNano;
}

}  // namespace

void ChatMessages::Add(const Entry& entry) {
  // Inserting after equal times keeps messages of the same nanosecond in the order they were
  // added.
  _entries.insert(std::ranges::upper_bound(_entries, entry->TimestampNano, {}, SendTimeOf), entry);
}

bool ChatMessages::Has(const ChatEntry& entry) const {
  const auto sameTime = std::ranges::equal_range(_entries, entry.TimestampNano, {}, SendTimeOf);
  // Compares objects, not contents: another entry with the same time does not count.
  return std::ranges::any_of(sameTime, [&](const Entry& held) { return held.get() == &entry; });
}

ChatMessages::List ChatMessages::GetAll(ValidFunc validFunc) const {
  List valid;
  std::ranges::copy_if(_entries, std::back_inserter(valid), [&](const Entry& entry) { return validFunc(*entry); });
  return valid;
}

ChatMessages::Entry ChatMessages::GetLastMessage(ValidFunc validFunc) const {
  const auto last =
      std::find_if(_entries.rbegin(), _entries.rend(), [&](const Entry& entry) { return validFunc(*entry); });
  return last == _entries.rend() ? nullptr : *last;
}

std::int32_t ChatMessages::GetMessagesCount(ValidFunc validFunc) const {
  return static_cast<std::int32_t>(
      std::ranges::count_if(_entries, [&](const Entry& entry) { return validFunc(*entry); }));
}

std::int32_t ChatMessages::GetUnreadMessagesCount(std::uint64_t lastMessageTimestamp, ValidFunc validFunc,
                                                  std::int64_t myPlayerId) const {
  std::int32_t count = 0;
  // The list is sorted, so the walk can stop at the first message that is not newer.
  for (auto entry = _entries.rbegin(); entry != _entries.rend() && (*entry)->TimestampNano > lastMessageTimestamp;
       ++entry) {
    const auto& sender = (*entry)->SenderId;
    // The player's own messages are skipped, but one whose sender was not sent still counts.
    if ((!sender.IsSent() || sender.Value() != myPlayerId) && validFunc(**entry)) ++count;
  }
  return count;
}

ChatMessages::List ChatMessages::Get(std::int32_t count, ValidFunc validFunc) const {
  const bool isGrouping = Chat::GroupMessages();
  List heads;  // newest first
  for (auto entry = _entries.rbegin(); entry != _entries.rend() && count > 0; ++entry) {
    if (!validFunc(**entry)) continue;
    // Grouped messages use up the count too. For joins A and B followed by text C, a count of 3
    // returns B, holding A, and then C.
    --count;
    (*entry)->GroupedMessages.clear();
    // Messages rejected by `validFunc` are skipped earlier, so they do not split a group.
    if (isGrouping && !heads.empty() && Chat::CanGroupMessages(entry->get(), heads.back().get())) {
      heads.back()->GroupedMessages.push_back(*entry);
    } else {
      heads.push_back(*entry);
    }
  }
  std::ranges::reverse(heads);
  return heads;
}

}  // namespace Zemlo
