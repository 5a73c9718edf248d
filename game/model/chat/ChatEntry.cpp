/*
 * Reads chat messages from their wire fields and unpacks the comma-separated texts inside them.
 * The parsing helpers consume a shared string_view from the left, so the order of the calls is the
 * order of the fields. Likes are parsed and rewritten the same way, as a list of player ids, and
 * the share getters interpret Message according to the function called, without checking Type.
 */
#include "game/model/chat/ChatEntry.h"

#include <algorithm>

namespace Zemlo {

ENUM(ChatMessageType, Normal, Special, GmAll, LineInfo, CritInfo, DeputyAll, CollectibleRequest, BattleInfo, PlayerInfo,
     GuildInfo, DeckInfo)
    .UnknownIsZero();
ENUM(SpecialChatMessageSubtype, Undefined, PlayerJoined, PlayerPromotedToDeputy, PlayerPromotedToGm, PlayerLeft,
     PlayerKickedManually, PlayerKickedForInactivity)
    .UnknownIsZero();

TYPE(ChatEntry, Bridge) {
  Member("p", &ChatEntry::SenderId);
  Member("p2", &ChatEntry::ReceiverId);
  Member("msg", &ChatEntry::Message);
  Member("t", &ChatEntry::Type);
  Member("g2", &ChatEntry::Guild2Id);
  Member("pin", &ChatEntry::PinnedTimestamp);
  Member("rsh", &ChatEntry::EventId);
  Member("t2", &ChatEntry::InfoType);
  Member("ic", &ChatEntry::IsCollectible);
  Member("tk", &ChatEntry::TournamentKey);
  Member("like", &ChatEntry::Likes);
}

namespace {

// Returns the text up to the next comma and advances `text` past it.
std::string_view NextField(std::string_view& text) {
  // Without a comma, `field` takes all that is left and `text` becomes empty, so further calls
  // return empty fields.
  const std::size_t comma = text.find(',');
  const std::string_view field = text.substr(0, comma);
  text.remove_prefix(comma == std::string_view::npos ? text.size() : comma + 1);
  return field;
}

template <class T = std::int64_t>
T NextNumber(std::string_view& text) {
  T number = 0;
  ReadTextForm(NextField(text), number);
  return number;
}

// Other players write it, and a line's Roman numeral grows with it.
std::int32_t NextLine(std::string_view& rest) {
  // A sent 250 becomes 99 and -3 becomes 0.
  return std::clamp(NextNumber<std::int32_t>(rest), 0, 99);
}

template <class T>
T FirstNumber(std::string_view text) {
  return NextNumber<T>(text);
}

}  // namespace

void ChatEntry::SetKey(std::string_view key) {
  // A key of underscores alone makes the search return npos; the min turns that into the key's
  // length, which leaves an empty key instead of removing too much. "_1700000000123456789" gives
  // 1700000000 seconds.
  key.remove_prefix(std::min(key.find_first_not_of('_'), key.size()));
  // Reset first so that a time from an earlier key cannot remain.
  TimestampNano = 0;
  ReadTextForm(key, TimestampNano);
  TimestampSeconds = static_cast<std::int64_t>(TimestampNano / 1'000'000'000);
}

void ChatEntry::Clear() {
  Bridge::Clear();
  // The grouping is filled in by queries and is not a registered member, so it is emptied
  // separately.
  GroupedMessages.clear();
}

std::vector<std::int64_t> ChatEntry::LikesPlayersList() const {
  std::vector<std::int64_t> players;
  for (std::string_view rest = Likes.Value(); !rest.empty();) {
    // Zero ids are dropped, so "12,,34" yields 12 and 34.
    if (const std::int64_t id = NextNumber(rest); id != 0) players.push_back(id);
  }
  return players;
}

bool ChatEntry::IsPlayerAlreadyLiked(std::int64_t playerId) const {
  return std::ranges::count(LikesPlayersList(), playerId) > 0;
}

// Rebuilds the list without the player and then appends them if wanted, so liking twice still
// leaves one entry. From "12,34", liking as 12 gives "34,12" and unliking gives "34".
void ChatEntry::SetLiked(std::int64_t playerId, bool isLiked) {
  std::string likes;
  const auto add = [&](std::int64_t id) { likes += (likes.empty() ? "" : ",") + std::to_string(id); };
  for (const std::int64_t id : LikesPlayersList()) {
    if (id != playerId) add(id);
  }
  if (isLiked) add(playerId);
  Likes.Update(std::move(likes));
}

std::int64_t ChatEntry::GetPlayerInfoMessage() const {
  return FirstNumber<std::int64_t>(Message.Value());
}
std::int64_t ChatEntry::GetGuildInfoMessage() const {
  return FirstNumber<std::int64_t>(Message.Value());
}
std::int64_t ChatEntry::GetBattleInfoMessage() const {
  return FirstNumber<std::int64_t>(Message.Value());
}
std::uint64_t ChatEntry::GetDeckInfoMessage() const {
  return FirstNumber<std::uint64_t>(Message.Value());
}

ChatEntry::LineShare ChatEntry::GetLineShareInfoMessage() const {
  std::string_view rest = Message.Value();
  LineShare share;
  share.BattleId = NextNumber(rest);
  share.LineIndex = NextLine(rest);
  share.SharedName = NextField(rest);
  share.OtherGuildId = NextNumber(rest);
  return share;
}

// Differs from a line share by the shield count, which must be read between the line and the name.
ChatEntry::CritShare ChatEntry::GetCritShareInfoMessage() const {
  std::string_view rest = Message.Value();
  CritShare share;
  share.BattleId = NextNumber(rest);
  share.LineIndex = NextLine(rest);
  share.ShieldsCount = NextNumber<std::int32_t>(rest);
  share.SharedName = NextField(rest);
  share.OtherGuildId = NextNumber(rest);
  return share;
}

}  // namespace Zemlo
