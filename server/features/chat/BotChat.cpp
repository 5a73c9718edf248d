#include "server/features/chat/BotChat.h"

#include <algorithm>
#include <map>

#include <fmt/format.h>

// Bots chat, reply and appear online, so that the game feels populated with a single player.

namespace Server {

namespace {

const std::map<Occasion, std::vector<const char*>> BotPhrases = {
    {Occasion::Idle,
     {"Anyone got energy left for the last line?", "Line 3 looks shaky, let's roll there", "brb, dinner 🍲",
      "Three crits in a row today!!", "Who took my line? 😄", "Good morning everyone ☀️",
      "Keep your x5 for the final hour", "We are ahead, don't fall asleep", "My dice hate me today",
      "Just reached a new level, finally", "Kto jeszcze dzisiaj gra?", "That was close on line 2",
      "I have two gifts to give away later", "One more win and we climb a place"}},
    {Occasion::Answer,
     {"Haha, true", "On it!", "Sure, give me a minute", "👍", "Where? Which line?", "Good idea",
      "Can't now, later today", "Hey! Nice to hear from you", "Ok!", "Maybe after the next line"}},
    {Occasion::Praise,
     {"Wow, what a hit! 🔥", "Great crit!", "They felt that one", "Beautiful shot 👏", "Keep going!"}},
    {Occasion::Rival,
     {"Good game so far!", "You will not hold that line 😏", "Lucky dice, admit it", "See you on the last line",
      "Respect for that comeback", "We are just warming up"}},
    {Occasion::Greeting,
     {"Welcome! 🎉", "Hi there, good to have you", "A new face! Welcome", "Hello! Roll whenever you can"}},
};

constexpr Int TypingNanoseconds = 3 * NanosecondsPerSecond;

Int RandomDelay(Game& game, Int minSeconds, Int maxSeconds) {
  return static_cast<Int>(static_cast<double>(game.Random.Between(minSeconds, maxSeconds) * NanosecondsPerSecond) /
                          game.Options.Speed);
}

struct ScheduledMessage {
  Int DueAt = 0;  // Unix nanoseconds
  Server::Channel Channel;
  Int Writer = 0;
  std::string Text;
  bool TypingShown = false;

  SAVED_FIELDS(ScheduledMessage, DueAt, Channel, Writer, Text, TypingShown)
};

struct BotChatState {
  std::vector<ScheduledMessage> Scheduled;

  SAVED_FIELDS(BotChatState, Scheduled)
};

void PostDueMessages(Game& game, Int now) {
  auto& scheduled = game.World.State<BotChatState>().Scheduled;
  for (auto& message : scheduled) {
    if (message.DueAt <= now)
      PostMessage(game, message.Channel, message.Writer, {{"msg", message.Text}, {"t", "Normal"}});
    else if (message.DueAt - TypingNanoseconds <= now && !std::exchange(message.TypingShown, true))
      PushTyping(game, message.Channel, message.Writer);
  }
  std::erase_if(scheduled, [&](const ScheduledMessage& message) { return message.DueAt <= now; });
}

void ScheduleIdleChat(Game& game, const Guild& guild, Int now) {
  Int& next = game.NextBotChatAt[guild.Id];
  if (next == 0) next = now + RandomDelay(game, 5, 15);
  if (now < next) return;
  next = now + RandomDelay(game, 25, 70);
  ScheduleBotMessage(game, {Channel::Kind::Guild, guild.Id}, RandomBot(game, guild.Id), Occasion::Idle);
  if (!game.Random.Chance(0.3)) return;
  for (const auto& [id, battle] : game.World.Battles) {
    bool first = battle.Guild1 == guild.Id;
    if (!first && battle.Guild2 != guild.Id) continue;
    Int rival = first ? battle.Guild2 : battle.Guild1;
    ScheduleBotMessage(game, {Channel::Kind::Guilds, rival, guild.Id}, RandomBot(game, rival), Occasion::Rival);
    return;
  }
}

// A bot counts as online for a few minutes after its last roll.
void PushOnlineMembers(Game& game, const Guild& guild, Int second) {
  constexpr Int BotOnlineSeconds = 300;
  std::vector<Int> online;
  for (Int member : guild.Members) {
    auto player = game.FindPlayer(member);
    if (player && (game.IsOnline(member) || (player->IsBot() && second - player->LastSeen < BotOnlineSeconds)))
      online.push_back(member);
  }
  auto& sent = game.SentOnlineMembers[guild.Id];
  if (sent == online) return;
  sent = online;
  game.Push(guild.Members, {{"onids", online}});
}

void TickBotChat(Game& game) {
  Int now = game.Stamp();
  std::set<Int> guilds;
  for (Int id : game.OnlinePlayers())
    if (auto player = game.FindPlayer(id); player && player->Guild != 0) guilds.insert(player->Guild);
  for (Int id : guilds) {
    const Guild& guild = game.World.Guilds[id];
    ScheduleIdleChat(game, guild, now);
    PushOnlineMembers(game, guild, now / NanosecondsPerSecond);
  }
  PostDueMessages(game, now);
}

void AddOnlineMembersAtLogin(Call& call) {
  call.Answer["onids"] = call.Game.SentOnlineMembers[call.Me.Guild];
}

const FeatureRegistration BotChatFeature({.Name = "bot chat",
                                          .OnLogin = AddOnlineMembersAtLogin,
                                          .OnTick = TickBotChat});

}  // namespace

void ScheduleBotMessage(Game& game, const Channel& channel, Int writer, Occasion occasion) {
  if (writer == 0) return;
  game.World.State<BotChatState>().Scheduled.push_back(
      {game.Stamp() + RandomDelay(game, 4, 9), channel, writer, game.Random.Pick(BotPhrases.at(occasion))});
}

void GenerateChatHistory(Game& game, Int guild) {
  constexpr Int MessageCount = 12, MaxAgeHours = 20;
  Json& messages = Messages(game, {Channel::Kind::Guild, guild});
  for (Int index = 0; index < MessageCount; ++index) {
    Int when = game.Stamp() - game.Random.Between(60, MaxAgeHours * 3600) * NanosecondsPerSecond;
    Json entry = {{"p", RandomBot(game, guild)}, {"t", "Normal"}};
    entry["msg"] = game.Random.Pick(BotPhrases.at(game.Random.Chance(0.7) ? Occasion::Idle : Occasion::Answer));
    messages[fmt::format("_{}", when)] = std::move(entry);
  }
}

Int RandomBot(Game& game, Int id) {
  auto guild = game.FindGuild(id);
  std::vector<Int> bots = guild ? guild->Members : std::vector<Int>();
  std::erase_if(bots, [&](Int member) { return !game.World.Players[member].IsBot(); });
  return bots.empty() ? 0 : game.Random.Pick(bots);
}

}  // namespace Server
