/*
 * Stores chat messages and distributes them. A Channel determines both the owner of the history
 * (the world, a guild or a player) and the key within it, and Messages finds or creates that
 * object. PostMessage adds an entry under a time key, trims the history and passes it to
 * PublishMessage, which pushes it to the listeners and returns the same change for the caller;
 * likes leave by the same route. Entries are stored once and neutrally: MessageView adds the
 * fields that depend on the viewing side to a copy.
 */
#include "server/features/chat/Chats.h"

#include <algorithm>

#include <fmt/format.h>

#include "server/base/Text.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/tournaments/Tournaments.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

// Per channel; this is three pages of ChatPageSize.
constexpr std::size_t MaxStoredMessages = 150;

// These words begin the keys of saved channels, so changing one cuts off the history stored under
// it. The login code also compares with "boss" literally. The "enum" in the parameter is needed
// because Channel has a member named Kind too.
const char* NameOf(enum Channel::Kind kind) {
  switch (kind) {
    case Channel::Kind::Guild:
      return "guild";
    case Channel::Kind::Guilds:
      return "guilds";
    case Channel::Kind::Private:
      return "players";
    case Channel::Kind::Cards:
      return "cards";
    case Channel::Kind::Tournament:
      return "tournament";
    case Channel::Kind::Boss:
      return "boss";
    case Channel::Kind::National:
      return "national";
  }
  return "";
}

// For these kinds One is a battle or a team, so no guild or player could own the history.
bool IsOfWorld(const Channel& channel) {
  return channel.Kind == Channel::Kind::Boss || channel.Kind == Channel::Kind::National;
}

}  // namespace

std::string Channel::Key() const {
  // Guild 7 alone gives "guild 7", while guilds 7 and 3 give "guilds 3 7" from either side.
  if (Other == 0) return fmt::format("{} {}", NameOf(Kind), One);
  return fmt::format("{} {} {}", NameOf(Kind), std::min(One, Other), std::max(One, Other));
}

std::vector<Int> Channel::Listeners(Game& game) const {
  if (Kind == Kind::Private) return {One, Other};
  if (IsOfWorld(*this)) {
    // World channels reach only players who are online. A boss chat keeps all of them, a national
    // one just those who play for its team.
    std::vector<Int> listeners = game.OnlinePlayers();
    std::erase_if(listeners,
                  [&](Int id) { return Kind == Kind::National && NationalTeamOf(game, game.PlayerOf(id)) != One; });
    return listeners;
  }
  std::vector<Int> listeners;
  // Ids without a guild add nobody, which covers channels whose Other is 0.
  for (Int id : {One, Other})
    if (auto guild = game.FindGuild(id))
      listeners.insert(listeners.end(), guild->Members.begin(), guild->Members.end());
  return listeners;
}

bool HasBlocked(const Player& player, Int other) {
  return player.State<PrivateChatState>().BlockedPlayers.contains(other);
}

Int ChatOfCountry(const std::string& country) {
  // Capital letters have codes from 65 to 90, below 100, so two different countries never share a
  // number. Case matters: "PL" gives 80 * 100 + 76 = 8076, but "pl" gives 11308.
  return country.size() == 2 ? country[0] * 100 + country[1] : 0;
}

Int NationalTeamOf(const Game& game, const Player& player) {
  return ChatOfCountry(CountryPlayedFor(game, player));
}

Json& Messages(Game& game, const Channel& channel) {
  // Must follow the same rule as Key: the lower id owns the chat, so both sides reach one history.
  // For guilds 7 and 3 that is guild 3.
  Int owner = channel.Other == 0 ? channel.One : std::min(channel.One, channel.Other);
  auto& history = IsOfWorld(channel)                       ? game.World.State<ChatHistoryState>()
                  : channel.Kind == Channel::Kind::Private ? game.PlayerOf(owner).State<ChatHistoryState>()
                                                           : game.GuildOf(owner).State<ChatHistoryState>();
  // Even a mere read creates the channel. The null is turned into an empty object, so callers can
  // iterate and search without a test.
  Json& messages = history.Channels[channel.Key()];
  if (messages.is_null()) messages = Json::object();
  return messages;
}

Json MessageView(const Channel& channel, Json entry) {
  if (channel.HasTwoGuilds()) entry["g2"] = channel.Other;
  if (channel.Kind == Channel::Kind::Cards) entry["ic"] = true;
  if (channel.Kind == Channel::Kind::Boss) entry["rsh"] = channel.One;
  if (channel.Kind == Channel::Kind::National) entry["tk"] = channel.One;
  return entry;
}

void AddWriter(Game& game, const Channel& channel, const Json& entry, Json& answer) {
  const Int writer = entry.value("p", Int{0});
  const bool isFromGuild = channel.Kind == Channel::Kind::Guild || channel.Kind == Channel::Kind::Cards;
  // In a guild's own channels a writer who no longer exists gets no profile; in the others
  // AddPlayer is called in any case.
  const Player* player = game.FindPlayer(writer);
  // Clients know the members of their guild, but not those who have left it.
  if (!isFromGuild || (player && player->Guild != channel.One)) AddPlayer(game, writer, answer);
}

namespace {

// What a player's chat list shows of a message. A share holds only ids.
std::string PreviewFor(Game& game, const Player& reader, const Json& entry) {
  // The text is built in the reader's language and stored as it is, so a later change of language
  // does not alter it.
  const std::string type = entry.value("t", ""), text = entry.value("msg", "");
  if (type == "Normal") return text;
  const bool isPolish = reader.Language == "pl";
  if (type == "DeckInfo") return isPolish ? "Zestaw kart" : "Card set";
  // The id is the part before the first comma: "12,3,AB,9" gives 12.
  const Int id = ToNumber(text.substr(0, text.find(','))).value_or(0);
  const auto nameOf = [&](Int guild) { return game.FindGuild(guild) ? game.FindGuild(guild)->Name : ""; };
  if (type == "GuildInfo") return (isPolish ? "Gildia: " : "Guild: ") + nameOf(id);
  const Player* shared = type == "PlayerInfo" ? game.FindPlayer(id) : nullptr;
  if (shared != nullptr) return (isPolish ? "Gracz: " : "Player: ") + shared->Name;
  // Shared lines, crits and battles all start with a battle id. Once that battle is gone, a
  // general word replaces the names of the guilds.
  const auto battle = game.World.Battles.find(id);
  if (battle == game.World.Battles.end()) return isPolish ? "Bitwa" : "Battle";
  return fmt::format("{} – {}", nameOf(battle->second.Guild1), nameOf(battle->second.Guild2));
}

// Stores the latest message of a private chat for both players' chat lists.
void UpdatePrivateChatList(Game& game, const Channel& channel, Int time, const Json& entry) {
  // Runs once for each player with the roles swapped. Sender and receiver stay the same in both
  // summaries; the key and the language of the preview differ.
  for (auto [one, other] : {std::pair(channel.One, channel.Other), std::pair(channel.Other, channel.One)}) {
    auto player = game.FindPlayer(one);
    if (!player || player->IsBot()) continue;
    player->State<PrivateChatState>().Latest[other] = {channel.One, channel.Other, time / NanosecondsPerSecond,
                                                       PreviewFor(game, *player, entry)};
    game.MarkChanged(one);
  }
}

// Relies on later bosses having higher ids: a message for boss 12 removes "boss 11" and keeps
// "boss 12". A key whose number cannot be read is removed too, since an empty optional is less
// than any value.
void ForgetEarlierBosses(Game& game, Int battle) {
  std::erase_if(game.World.State<ChatHistoryState>().Channels, [&](const auto& entry) {
    const auto words = Split(entry.first, ' ');
    return words[0] == NameOf(Channel::Kind::Boss) && ToNumber(words[1]) < battle;
  });
}

// In a chat between guilds, each side's message names the other guild, so it is built once per side.
template <class MakeMessage>
void PushToBothSides(Game& game, const Channel& channel, Int except, MakeMessage makeMessage) {
  if (!channel.HasTwoGuilds()) {
    game.Push(channel.Listeners(game), makeMessage(channel), except);
    return;
  }
  for (const Channel& side : {channel, channel.FromOtherSide()})
    if (auto guild = game.FindGuild(side.One)) game.Push(guild->Members, makeMessage(side), except);
}

}  // namespace

// The key must exist in the channel, because the entry is used without a test.
Json PublishMessage(Game& game, const Channel& channel, const std::string& key, Int except) {
  const Json& messages = Messages(game, channel);
  const auto entry = messages.find(key);
  auto makeMessage = [&](const Channel& side) {
    Json message = {{"chat", {{key, MessageView(side, *entry)}}}};
    AddWriter(game, side, *entry, message);
    return message;
  };
  // An older message would stand alone in the lists of clients that have not loaded its neighbours.
  if (std::distance(entry, messages.end()) <= static_cast<std::ptrdiff_t>(ChatPageSize))
    PushToBothSides(game, channel, except, makeMessage);
  // The caller gets the change even if it was too old to push. With 60 stored messages, a like on
  // the fifth oldest is 56 places from the end, more than 50, so only the player who liked it sees
  // it at once.
  return makeMessage(channel);
}

Json PostMessage(Game& game, const Channel& channel, Int writer, Json entry) {
  entry["p"] = writer;
  if (entry.value("t", "") != "Special") MarkBotSeen(game, writer);  // others report what has happened to the player
  if (channel.Kind == Channel::Kind::Private) entry["p2"] = channel.Other;
  Json& messages = Messages(game, channel);
  Int time = game.NextTimestamp();  // later than the last message, even if the clock has been set back
  // Keys must keep rising, or the new message would sort before older ones and could be trimmed
  // first. If the last key is "_500" and the clock gives 400, the message gets 501.
  if (!messages.empty()) time = std::max(time, ToNumber(messages.rbegin().key().substr(1)).value_or(0) + 1);
  std::string key = fmt::format("_{}", time);
  // Stored before trimming; having the highest key, the new message is not the one removed.
  messages[key] = entry;
  while (messages.size() > MaxStoredMessages) messages.erase(messages.begin());
  // The reference to messages survives this, as only channels with lower numbers are erased from
  // the map.
  if (channel.Kind == Channel::Kind::Boss) ForgetEarlierBosses(game, channel.One);
  if (channel.Kind == Channel::Kind::Private) UpdatePrivateChatList(game, channel, time, entry);
  return PublishMessage(game, channel, key, writer);
}

Json LikeMessage(Game& game, const Channel& channel, const std::string& key, Int player, bool likes) {
  MarkBotSeen(game, player);
  Json& entry = Messages(game, channel).at(key);
  auto players = Split(entry.value("like", ""), ',');
  // Removing the id first keeps each player in the list once: if 5 likes again, "5,9" becomes "9"
  // and then "9,5".
  std::erase(players, std::to_string(player));
  if (likes) players.push_back(std::to_string(player));
  entry["like"] = fmt::format("{}", fmt::join(players, ","));
  return PublishMessage(game, channel, key, player);
}

// Clients keep the keys of the last notice that they are not sent again, so each names all kinds of channels.
void PushTyping(Game& game, const Channel& channel, Int writer) {
  PushToBothSides(game, channel, writer, [&](const Channel& side) {
    const auto numberIf = [](bool isOfKind, Int number) { return isOfKind ? number : 0; };
    Json notice{{"chat_writing",
                 {{"p", writer},
                  {"g2", numberIf(side.Kind == Channel::Kind::Guilds, side.Other)},
                  {"p2", numberIf(side.Kind == Channel::Kind::Private, side.Other)},
                  {"t", numberIf(side.Kind == Channel::Kind::Tournament, side.Other)},
                  {"rsh", numberIf(side.Kind == Channel::Kind::Boss, side.One)},
                  {"tk", numberIf(side.Kind == Channel::Kind::National, side.One)},
                  {"ic", side.Kind == Channel::Kind::Cards}}}};
    // Nothing is stored for a notice, so a minimal entry with just the writer stands in for a
    // message.
    AddWriter(game, side, {{"p", writer}}, notice);
    return notice;
  });
}

Json PostGuildEvent(Game& game, const Guild& guild, Int player, const char* what) {
  // The type "Special" keeps PostMessage from treating the player as the writer in MarkBotSeen.
  // The push leaves this player out, so the returned changes are meant for their answer.
  return PostMessage(game, {Channel::Kind::Guild, guild.Id}, player, {{"msg", ""}, {"t", "Special"}, {"t2", what}});
}

}  // namespace Server
