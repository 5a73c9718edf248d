#include <algorithm>

#include <fmt/format.h>

#include "server/base/Text.h"
#include "server/features/chat/BotChat.h"
#include "server/features/chat/Chats.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// Guild and private chat.

namespace Server {

namespace {

constexpr std::size_t MaxMessageLength = 200, ChatPageSize = 50;
constexpr Int MessageToAllCooldown = 3600;  // seconds between "/all" messages

// Stored with the guild.
struct PinnedChatState {
  Json Pinned;  // a copy of the pinned message under its key, or null

  SAVED_FIELDS(PinnedChatState, Pinned)
};

// The optional "player2_id" and "guild2_id" parameters select the channel.
Channel ChannelOf(const Call& call) {
  if (Int other = call.Request.Number("player2_id", 0)) {
    if (other == call.Me.Id) throw Refusal("You cannot write to yourself");
    call.Game.PlayerOf(other);
    return {Channel::Kind::Private, call.Me.Id, other};
  }
  Int own = call.Game.GuildOf(call.Me).Id;
  if (Int other = call.Request.Number("guild2_id", 0); other != 0 && other != own) {
    call.Game.GuildOf(other);
    return {Channel::Kind::Guilds, own, other};
  }
  return {Channel::Kind::Guild, own};
}

bool HasBlocked(const Player& player, Int other) {
  return player.State<PrivateChatState>().BlockedPlayers.contains(other);
}

bool IsBlocked(Call& call, const Channel& channel) {
  if (channel.Kind != Channel::Kind::Private || !HasBlocked(call.Game.PlayerOf(channel.Other), call.Me.Id))
    return false;
  call.Answer["priv_chat_blocked"] = channel.Other;
  return true;
}

struct ShareFormat {
  const char* Kind;
  const char* Type;
  std::vector<const char*> Keys;  // the parameters that make up the message, in order
};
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

// Guild leaders can address all members by starting a message with "/all ".
Json TextMessage(Call& call, const Channel& channel) {
  std::string text = Truncate(Trim(call.Request.Text("msg")), MaxMessageLength);
  if (text.empty()) throw Refusal("The message is empty");
  const char* type = "Normal";
  if (channel.Kind == Channel::Kind::Guild && text.starts_with("/all ")) {
    Guild& guild = call.Game.GuildOf(call.Me);
    if (!IsLeader(guild, call.Me.Id)) throw Refusal("Only guild leaders can write to all");
    if (call.Game.Now() <= guild.NextMessageToAllAt) throw Refusal("Wait before you write to all again");
    guild.NextMessageToAllAt = call.Game.Now() + MessageToAllCooldown;
    Json changes = {{"guilds", {{std::to_string(guild.Id), {{"all_msg_ts", guild.NextMessageToAllAt}}}}}};
    call.Game.Push(guild.Members, changes, call.Me.Id);
    call.Answer.update(changes);
    type = guild.Master == call.Me.Id ? "GmAll" : "DeputyAll";
    text = text.substr(5);
  }
  return {{"msg", text}, {"t", type}};
}

void ScheduleBotReply(Call& call, const Channel& channel) {
  Game& game = call.Game;
  if (channel.Kind == Channel::Kind::Private) {
    if (game.PlayerOf(channel.Other).IsBot())
      ScheduleBotMessage(game, {channel.Kind, channel.Other, channel.One}, channel.Other, Occasion::Answer);
  } else if (game.Random.Chance(0.6)) {
    Int guild = channel.Other != 0 ? channel.Other : channel.One;
    ScheduleBotMessage(game, {channel.Kind, guild, channel.Other != 0 ? channel.One : 0}, RandomBot(game, guild),
                       channel.Other != 0 ? Occasion::Rival : Occasion::Answer);
  }
}

void AddChat(Call& call) {
  Channel channel = ChannelOf(call);
  if (IsBlocked(call, channel)) return;
  Json entry = call.Request.Text("share_info", "").empty() ? TextMessage(call, channel) : SharedMessage(call);
  call.Answer.update(PostMessage(call.Game, channel, call.Me.Id, std::move(entry)));
  ScheduleBotReply(call, channel);
  ReportActivity(call.Game, call.Me, "chat");
}

void ReportWriting(Call& call) {
  Channel channel = ChannelOf(call);
  if (!IsBlocked(call, channel)) PushTyping(call.Game, channel, call.Me.Id);
}

Json MessageView(const Channel& channel, Json entry) {
  if (channel.Kind == Channel::Kind::Guilds) entry["g2"] = channel.Other;
  return entry;
}

void AddPinned(Call& call, const Channel& channel) {
  const Json& pinned = call.Game.GuildOf(channel.One).State<PinnedChatState>().Pinned;
  if (pinned.is_object()) call.Answer["chat_pinned"] = pinned;
}

void AddMessages(Call& call, const Channel& channel, const std::string& before) {
  Json& chat = call.Answer["chat"];
  if (chat.is_null()) chat = Json::object();
  const Json& messages = Messages(call.Game, channel);
  std::size_t left = ChatPageSize;
  for (auto entry = messages.rbegin(); entry != messages.rend() && left > 0; ++entry) {
    if (!before.empty() && entry.key() >= before) continue;
    chat[entry.key()] = MessageView(channel, *entry);
    --left;
  }
}

void GetChat(Call& call) {
  std::string from = call.Request.Text("from_line_id", "");
  if (!from.empty() && from[0] != '_') from = "_" + from;
  Channel channel = ChannelOf(call);
  AddMessages(call, channel, from);
  if (channel.Kind == Channel::Kind::Guild) AddPinned(call, channel);
}

void Like(Call& call) {
  std::string key = "_" + call.Request.Text("msg_id");
  Channel channel = ChannelOf(call);
  Json& messages = Messages(call.Game, channel);
  if (!messages.contains(key)) throw Refusal("This message no longer exists");
  auto likes = Split(messages[key].value("like", ""), ',');
  std::string me = std::to_string(call.Me.Id);
  std::erase(likes, me);
  if (call.Request.Number("vote") > 0) likes.push_back(me);
  messages[key]["like"] = fmt::format("{}", fmt::join(likes, ","));
  Json changes = {{"chat", {{key, MessageView(channel, messages[key])}}}};
  call.Game.Push(channel.Listeners(call.Game), {{"chat", {{key, {{"like", messages[key]["like"]}}}}}}, call.Me.Id);
  call.Answer.update(changes);
}

void Pin(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Me);
  if (!IsLeader(guild, call.Me.Id)) throw Refusal("Only guild leaders can pin messages");
  Channel channel{Channel::Kind::Guild, guild.Id};
  std::string key = "_" + call.Request.Text("msg_id");
  Json& pinned = guild.State<PinnedChatState>().Pinned;
  bool pin = call.Request.Flag("pin");
  const Json& place = pin ? Messages(call.Game, channel) : pinned;
  if (!place.is_object() || !place.contains(key)) throw Refusal("This message no longer exists");
  Json entry = place[key];
  entry["pin"] = pin ? call.Game.Now() : 0;
  Json changes = {{"chat_pinned", {{key, entry}}}};
  pinned = pin ? changes["chat_pinned"] : Json();
  call.Game.Push(guild.Members, changes, call.Me.Id);
  call.Answer.update(changes);
}

// This server has no translation service, so it returns the original text.
void Translate(Call& call) {
  std::string key = "_" + call.Request.Text("msg_id");
  const Json& messages = Messages(call.Game, ChannelOf(call));
  if (!messages.contains(key)) throw Refusal("This message no longer exists");
  call.Answer["translated_chat"] = {{key, {{"msg", messages[key]["msg"]}}}};
}

void BlockPlayer(Call& call) {
  Int other = call.Game.PlayerOf(call.Request.Number("banned_id")).Id;
  call.Me.State<PrivateChatState>().BlockedPlayers.insert(other);
}

void UnblockPlayer(Call& call) {
  call.Me.State<PrivateChatState>().BlockedPlayers.erase(call.Request.Number("unbanned_id"));
}

Json OwnPrivateChats(Game&, Player& me) {
  return ObjectById(me.State<PrivateChatState>().Latest, &PrivateChatSummary::View);
}

Json OwnBlockedPlayers(Game&, Player& me) {
  Json blocked = Json::object();
  for (Int id : me.State<PrivateChatState>().BlockedPlayers) blocked[std::to_string(id)] = Json::object();
  return blocked;
}

void AddChatAtLogin(Call& call) {
  if (call.Me.Guild == 0) return;
  Channel channel{Channel::Kind::Guild, call.Me.Guild};
  AddMessages(call, channel, "");
  AddPinned(call, channel);
}

const FeatureRegistration ChatFeature({.Name = "chat",
                                       .Tasks = {{"chat/getchat", GetChat},
                                                 {"chat/addchat", AddChat},
                                                 {"chat/reportwritingchat", ReportWriting},
                                                 {"chat/translatechat", Translate},
                                                 {"chat/likechat", Like},
                                                 {"guild/pinchat", Pin},
                                                 {"chat/ban", BlockPlayer},
                                                 {"chat/unban", UnblockPlayer}},
                                       .Members = {{"private_chats", OwnPrivateChats},
                                                   {"player_chat_banlist", OwnBlockedPlayers}},
                                       .OnLogin = AddChatAtLogin});

}  // namespace

}  // namespace Server
