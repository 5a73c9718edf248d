/*
 * Answers the clients' chat requests: reading, writing, liking, pinning, translating and blocking.
 * ChannelOf turns a request's parameters into a Channel and refuses callers who have no access, so
 * the handlers that take a channel from the request call it before they touch messages. The
 * messages live in the state behind Messages; a handler puts the caller's view into call.Answer,
 * while other listeners get the change by push. A pinned message is a separate copy kept with the
 * guild, so code that removes messages has to deal with the pin as well.
 */
#include <algorithm>

#include <fmt/format.h>

#include "server/base/Text.h"
#include "server/features/battle/Battles.h"
#include "server/features/chat/BotChat.h"
#include "server/features/chat/Chats.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// Requests of all chat channels.

namespace Server {

namespace {

constexpr std::size_t MaxMessageLength = 200;
constexpr Int MessageToAllCooldown = 3600;  // seconds between "/all" messages
// The space belongs to the prefix, so "/allies attack" stays an ordinary message.
constexpr std::string_view ToAllPrefix = "/all ";

// Stored with the guild.
struct PinnedChatState {
  Json Pinned;  // a copy of the pinned message under its key, or null

  SAVED_FIELDS(PinnedChatState, Pinned)
};

// Sorting both pairs makes the order of the guilds irrelevant: a battle of 7 against 3 matches a
// question about 3 and 7, as both become (3, 7).
bool HaveMet(const Game& game, Int guild, Int other, bool inTournament) {
  return std::ranges::any_of(game.World.Battles, [&](const auto& entry) {
    const Battle& battle = entry.second;
    return battle.IsTournament == inTournament &&
           std::minmax(battle.Guild1, battle.Guild2) == std::minmax(guild, other);
  });
}

// Ids found among the world's own battles are ordinary battles and never count as bosses. For the
// rest only the result of the lookup matters; the data it collects in found is dropped.
bool IsBossBattle(Game& game, Int id) {
  Json found = Json::object();
  return !game.World.Battles.contains(id) && AddAnyBattle(game, id, false, found);
}

// Every request names its channel by one of these parameters. Without one it is the guild's own.
Channel ChannelOf(const Call& call) {
  // The first parameter that is not zero decides, so the order of these tests is part of the
  // protocol: a request with both player2_id and guild2_id means the private chat.
  Game& game = call.Game;
  if (Int other = call.Request.Number("player2_id", 0)) {
    if (other == call.Me.Id) throw Refusal("You cannot write to yourself");
    game.PlayerOf(other);
    return {Channel::Kind::Private, call.Me.Id, other};
  }
  if (Int team = call.Request.Number("tournament_key", 0)) {
    // A player without a country has team 0, which never equals the number tested here, so such a
    // player is refused too.
    if (team != NationalTeamOf(call.Game, call.Me)) throw Refusal("This chat belongs to another team");
    return {Channel::Kind::National, team};
  }
  if (Int battle = call.Request.Number("rush_battle_id", 0)) {
    Channel channel{Channel::Kind::Boss, battle};
    const auto& known = game.World.State<ChatHistoryState>().Channels;
    // A channel that is already stored is accepted without a lookup, so a boss chat stays open
    // after its battle has ended, until PostMessage drops it for a later boss.
    if (!known.contains(channel.Key()) && !IsBossBattle(game, battle)) throw Refusal("{{T_BATTLE_OVER}}");
    return channel;
  }
  Int own = game.GuildOf(call.Me).Id;
  if (call.Request.Flag("is_cards")) return {Channel::Kind::Cards, own};
  // The caller's own id in guild2_id is treated like none and leads to the guild chat below.
  if (Int other = call.Request.Number("guild2_id", 0); other != 0 && other != own) {
    bool inTournament = call.Request.Flag("is_tournament");
    if (!HaveMet(game, own, other, inTournament)) throw Refusal("{{T_BATTLE_OVER}}");
    return {inTournament ? Channel::Kind::Tournament : Channel::Kind::Guilds, own, other};
  }
  return {Channel::Kind::Guild, own};
}

// Always answers, because the client cannot tell an old refusal from a new one.
bool IsBlocked(Call& call, const Channel& channel) {
  // The receiver's list counts, not the caller's: a player can still write to somebody they have
  // blocked themselves.
  bool isBlocked = channel.Kind == Channel::Kind::Private && HasBlocked(call.Game.PlayerOf(channel.Other), call.Me.Id);
  call.Answer["priv_chat_blocked"] = isBlocked ? channel.Other : 0;
  return isBlocked;
}

struct ShareFormat {
  const char* Kind;
  const char* Type;
  std::vector<const char*> Keys;  // the parameters that make up the message, in order
};
// Where there is an id it must stay first in Keys, because the preview in the private chat list
// reads the number before the first comma.
const std::vector<ShareFormat> ShareFormats = {
    {"line", "LineInfo", {"share_battle_id", "share_line_no", "share_name", "share_guild2_id"}},
    {"crit", "CritInfo", {"share_battle_id", "share_line_no", "share_shields", "share_name", "share_guild2_id"}},
    {"player", "PlayerInfo", {"share_player_id"}},
    {"guild", "GuildInfo", {"share_guild2_id"}},
    {"battle", "BattleInfo", {"share_battle_id"}},
    {"deck", "DeckInfo", {"share_deck_id"}},
};

Json SharedMessage(const Call& call) {
  std::string kind = call.Request.Text("share_info");
  auto share = std::ranges::find_if(ShareFormats, [&](const ShareFormat& one) { return kind == one.Kind; });
  if (share == ShareFormats.end()) throw Refusal("This cannot be shared");
  std::string message;
  for (const char* key : share->Keys) {
    std::string part = call.Request.Text(key, "");
    std::erase(part, ',');  // commas separate the parts
    message += (message.empty() ? "" : ",") + part;
  }
  return {{"msg", Truncate(message, MaxMessageLength)}, {"t", share->Type}};
}

// Trims every line and drops empty ones.
std::string CleanText(const std::string& text) {
  // For example, " a \n\n b " becomes "a\nb". A text of blanks alone becomes empty, which
  // TextMessage refuses.
  std::string clean;
  for (const std::string& line : Split(text, '\n')) {
    std::string trimmed = Trim(line);
    if (!trimmed.empty()) clean += (clean.empty() ? "" : "\n") + trimmed;
  }
  return clean;
}

// Guild leaders can address all members by starting a message with "/all ".
Json TextMessage(Call& call, const Channel& channel) {
  // In other channels the prefix is left in place as plain text. In the guild chat it is cut off
  // first, so it does not use up the length limit.
  std::string text = call.Request.Text("msg");
  bool isToAll = channel.Kind == Channel::Kind::Guild && text.starts_with(ToAllPrefix);
  if (isToAll) text.erase(0, ToAllPrefix.size());
  // Cleaning comes before cutting, so blanks around the lines do not count either. The test for an
  // empty text follows both, so "/all " without a message is refused before it can start the
  // cooldown.
  text = Truncate(CleanText(text), MaxMessageLength);
  if (text.empty()) throw Refusal("The message is empty");
  if (!isToAll) return {{"msg", text}, {"t", "Normal"}};

  Guild& guild = call.Game.GuildOf(call.Me);
  if (!IsLeader(guild, call.Me.Id)) throw Refusal("{{SERVER-GUILD-LEADERS}}");
  // The time is kept with the guild, so all its leaders share one cooldown. After a message at
  // 1000 the field holds 4600; a request at 4600 is still refused, one at 4601 passes.
  if (call.Game.Now() <= guild.NextMessageToAllAt) throw Refusal("{{SERVER-CHAT-ALL-WAIT}}");
  guild.NextMessageToAllAt = call.Game.Now() + MessageToAllCooldown;
  Json changes = {{"guilds", {{std::to_string(guild.Id), {{"all_msg_ts", guild.NextMessageToAllAt}}}}}};
  // The push leaves out the caller, who gets the same changes in the answer.
  call.Game.Push(guild.Members, changes, call.Me.Id);
  call.Answer.update(changes);
  return {{"msg", text}, {"t", guild.Master == call.Me.Id ? "GmAll" : "DeputyAll"}};
}

// Refusals from building the entry come before PostMessage, so a rejected message is neither
// stored nor pushed. For a blocked writer the request ends without an error, and the answer
// carries just the flag set by IsBlocked.
void AddChat(Call& call) {
  Channel channel = ChannelOf(call);
  if (IsBlocked(call, channel)) return;
  // A share takes precedence: if share_info is given, msg is not read.
  Json entry = call.Request.Text("share_info", "").empty() ? TextMessage(call, channel) : SharedMessage(call);
  Json changes = PostMessage(call.Game, channel, call.Me.Id, std::move(entry));
  call.Answer.update(changes);
  // The changes hold exactly one message, the new one, so the first key under "chat" is its key.
  ScheduleReactions(call.Game, channel, changes["chat"].begin().key(), call.Request.List("mention_tags"));
  if (channel.Kind == Channel::Kind::Guild) ReportActivity(call.Game, call.Me, "guild chat");
}

void ReportWriting(Call& call) {
  Channel channel = ChannelOf(call);
  if (!IsBlocked(call, channel)) PushTyping(call.Game, channel, call.Me.Id);
}

// An empty object clears a pin that the client still shows.
void AddPinned(Call& call, const Channel& channel) {
  const Json& pinned = call.Game.GuildOf(channel.One).State<PinnedChatState>().Pinned;
  call.Answer["chat_pinned"] = pinned.is_object() ? pinned : Json::object();
}

void AddMessages(Call& call, const Channel& channel, const std::string& before = "") {
  // Messages of several channels are merged into one object, as AddNewestChat calls this
  // repeatedly for the same answer. An existing object must therefore be extended, not replaced.
  Json& chat = call.Answer["chat"];
  if (chat.is_null()) chat = Json::object();
  const Json& messages = Messages(call.Game, channel);
  std::size_t left = ChatPageSize;
  for (auto entry = messages.rbegin(); entry != messages.rend() && left > 0; ++entry) {
    // Skipped messages do not use up the page, and the message named by before is left out itself.
    // Comparing keys as text gives the order of time because current nanosecond times all have 19
    // digits.
    if (!before.empty() && entry.key() >= before) continue;
    chat[entry.key()] = MessageView(channel, *entry);
    AddWriter(call.Game, channel, *entry, call.Answer);
    --left;
  }
}

void GetChat(Call& call) {
  std::string from = call.Request.Text("from_line_id", "");
  // The id may come with or without the underscore of the stored keys. Without this step every key
  // would compare as later than the bare number, since '_' sorts after the digits, and the page
  // would be empty.
  if (!from.empty() && from[0] != '_') from = "_" + from;
  Channel channel = ChannelOf(call);
  AddMessages(call, channel, from);
  if (channel.Kind == Channel::Kind::Guild) AddPinned(call, channel);
}

// Returns the key of the message that the request is about.
std::string KeyIn(const Call& call, const Json& messages) {
  // Unlike from_line_id, msg_id must come without the underscore. The place searched may also be
  // an empty pin, which is null and leads to the same refusal.
  std::string key = "_" + call.Request.Text("msg_id");
  if (!messages.is_object() || !messages.contains(key)) throw Refusal("{{SERVER-CHAT-MESSAGE-GONE}}");
  return key;
}

void Like(Call& call) {
  Channel channel = ChannelOf(call);
  // KeyIn has to run first, because LikeMessage relies on the key being present.
  std::string key = KeyIn(call, Messages(call.Game, channel));
  call.Answer.update(LikeMessage(call.Game, channel, key, call.Me.Id, call.Request.Number("vote") > 0));
}

void Pin(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Me);
  if (!IsLeader(guild, call.Me.Id)) throw Refusal("Only guild leaders can pin messages");
  Channel channel{Channel::Kind::Guild, guild.Id};
  Json& pinned = guild.State<PinnedChatState>().Pinned;
  bool pin = call.Request.Flag("pin");
  // Unpinning searches the pin instead of the channel, so it still works once the message has been
  // trimmed from the history. It also means that only the current pin can be removed.
  const Json& place = pin ? Messages(call.Game, channel) : pinned;
  std::string key = KeyIn(call, place);
  // A copy, for two reasons: the pinned text outlives the stored message, and when unpinning,
  // place is the very object that is overwritten below.
  Json entry = place[key];
  entry["pin"] = pin ? call.Game.Now() : 0;
  Json changes = {{"chat_pinned", {{key, entry}}}};
  // Replaces the whole object, so a guild has at most one pin and a new one silently displaces the
  // old.
  pinned = pin ? changes["chat_pinned"] : Json();
  call.Game.Push(guild.Members, changes, call.Me.Id);
  call.Answer.update(changes);
}

// This server has no translation service, so it returns the original text with a mark.
void Translate(Call& call) {
  const Json& messages = Messages(call.Game, ChannelOf(call));
  std::string key = KeyIn(call, messages);
  std::string language = call.Me.Language.empty() ? "en" : call.Me.Language;
  std::string text = fmt::format("[test translation: {}] {}", language, messages[key].value("msg", ""));
  call.Answer["translated_chat"] = {{key, {{"msg", text}}}};
}

// The other player is not told. They learn of it from priv_chat_blocked when they next write.
void BlockPlayer(Call& call) {
  Int other = call.Game.PlayerOf(call.Request.Number("banned_id")).Id;
  call.Me.State<PrivateChatState>().BlockedPlayers.insert(other);
}

void UnblockPlayer(Call& call) {
  const Int other = call.Request.Number("unbanned_id");
  // Nothing is pushed for somebody who was not on the list.
  if (call.Me.State<PrivateChatState>().BlockedPlayers.erase(other) == 0) return;
  call.Game.Push(other, {{"priv_chat_blocked", 0}});  // the other player can write again
}

Json OwnPrivateChats(Game&, Player& me) {
  return ObjectById(me.State<PrivateChatState>().Latest, &PrivateChatSummary::View);
}

Json OwnBlockedPlayers(Game&, Player& me) {
  Json blocked = Json::object();
  for (Int id : me.State<PrivateChatState>().BlockedPlayers) blocked[std::to_string(id)] = Json::object();
  return blocked;
}

void GetBans(Call& call) {
  call.Answer["player_chat_banlist"] = OwnBlockedPlayers(call.Game, call.Me);
}

// The client asks for older messages only, so this sends the newest ones of all channels except the private ones.
void AddNewestChat(Call& call) {
  Game& game = call.Game;
  call.Answer["private_chats"] = OwnPrivateChats(game, call.Me);
  call.Answer["player_chat_banlist"] = OwnBlockedPlayers(game, call.Me);
  // The summaries hold only the ids of both players, so the client needs these profiles to show
  // the list.
  for (const auto& [id, chat] : call.Me.State<PrivateChatState>().Latest) AddPlayerWithGuild(game, id, call.Answer);
  if (call.Me.Guild != 0) {
    Channel channel{Channel::Kind::Guild, call.Me.Guild};
    // Must precede AddMessages, so that whatever it adds to the channel can be part of the page.
    GenerateOlderChat(game, call.Me.Guild);
    AddMessages(call, channel);
    AddPinned(call, channel);
    AddMessages(call, {Channel::Kind::Cards, call.Me.Guild});
    // Two battles against the same guild share one channel; the second pass then writes the same
    // entries under the same keys again. Tournament battles are passed over.
    for (const auto& [id, battle] : game.World.Battles)
      if (SideOf(battle, call.Me.Guild) != 0 && !battle.IsTournament)
        AddMessages(call, {Channel::Kind::Guilds, call.Me.Guild,
                           battle.Guild1 == call.Me.Guild ? battle.Guild2 : battle.Guild1});
  }
  if (Int team = NationalTeamOf(call.Game, call.Me)) AddMessages(call, {Channel::Kind::National, team});
  for (const auto& [key, messages] : game.World.State<ChatHistoryState>().Channels) {
    const auto words = Split(key, ' ');
    // A key such as "boss 123" is taken apart to rebuild the channel. Messages looks it up in the
    // map that this loop walks, which is fine because std::map keeps its iterators valid.
    if (words[0] == "boss") AddMessages(call, {Channel::Kind::Boss, ToNumber(words[1]).value_or(0)});
  }
}

// Visits every place that can hold a message: the world, each guild and each player. A private
// chat is stored with the player of the lower id, which may be either one, so all players must be
// searched.
void EraseMessages(Game& game, Player& player) {
  const auto isOwn = [&](const Json& message) { return message.value("p", Int{0}) == player.Id; };
  const auto eraseFrom = [&](StateOwner& owner) {
    // Looks through a const reference first, so owners without chats do not go through the
    // non-const State.
    if (std::as_const(owner).State<ChatHistoryState>().Channels.empty()) return;
    for (auto& [key, messages] : owner.State<ChatHistoryState>().Channels) {
      // Erasing returns the next position, so the iterator moves on exactly once either way.
      for (auto at = messages.begin(); at != messages.end();) at = isOwn(*at) ? messages.erase(at) : std::next(at);
    }
  };
  eraseFrom(game.World);
  for (auto& [id, guild] : game.World.Guilds) {
    eraseFrom(guild);
    const Json& pinned = std::as_const(guild).State<PinnedChatState>().Pinned;
    // The pin is a copy that eraseFrom does not reach. UnpinChat also tells the members to stop
    // showing it.
    if (pinned.is_object() && std::ranges::any_of(pinned, isOwn)) UnpinChat(game, guild);
  }
  player.State<PrivateChatState>() = {};
  for (auto& [id, other] : game.World.Players) {
    eraseFrom(other);
    if (!std::as_const(other).State<PrivateChatState>().Latest.contains(player.Id)) continue;
    other.State<PrivateChatState>().Latest.erase(player.Id);
    game.MarkChanged(id);
  }
}

const FeatureRegistration ChatFeature({.Name = "chat",
                                       .Tasks = {{"chat/getchat", GetChat},
                                                 {"chat/addchat", AddChat},
                                                 {"chat/reportwritingchat", ReportWriting},
                                                 {"chat/translatechat", Translate},
                                                 {"chat/likechat", Like},
                                                 {"guild/pinchat", Pin},
                                                 {"chat/ban", BlockPlayer},
                                                 {"chat/unban", UnblockPlayer},
                                                 {"chat/getbans", GetBans}},
                                       .Members = {{"private_chats", OwnPrivateChats},
                                                   {"player_chat_banlist", OwnBlockedPlayers}},
                                       .OnLogin = AddNewestChat,
                                       .OnReturn = AddNewestChat,
                                       .OnDeletion = EraseMessages});

}  // namespace

// Empties the pin and keeps the old content in one step, because the clients need the old key with
// a pin of 0 to clear it. Nobody is left out of the push, as there is no caller with an answer.
// Without a pin nothing is sent.
void UnpinChat(Game& game, Guild& guild) {
  Json pinned = std::exchange(guild.State<PinnedChatState>().Pinned, Json());
  if (!pinned.is_object()) return;
  for (Json& message : pinned) message["pin"] = 0;
  game.Push(guild.Members, {{"chat_pinned", std::move(pinned)}});
}

}  // namespace Server
