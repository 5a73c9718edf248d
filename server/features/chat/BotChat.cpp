/*
 * Makes bots chat, like messages and appear online. Reactions, idle talk and welcomes are not sent
 * at once: they are put into the world's BotChatState with a due time, and the tick shows the
 * typing sign, posts what is due and drops it. The tick also sends online players the list of
 * people they see online, but just when it differs from the one they got last. Past talk skips
 * this queue and is written straight into the guild's messages. Writer 0 stands for no bot found
 * and cancels the step.
 */
#include "server/features/chat/BotChat.h"

#include <algorithm>
#include <map>

#include <fmt/format.h>

#include "server/base/Text.h"
#include "server/features/battle/Battles.h"
#include "server/features/boss/Bosses.h"
#include "server/features/chat/BotPhrases.h"
#include "server/features/friends/Friends.h"
#include "server/game/Rules.h"

// Bots chat, reply and appear online, so that the game feels populated with a single player.

namespace Server {

namespace {

constexpr Int TypingNanoseconds = 3 * NanosecondsPerSecond;

Int Delay(const Game& game, Random& random, Int minSeconds, Int maxSeconds) {
  // Turns seconds into nanoseconds and shortens them by the game's speed: at a Speed of 2, ten
  // seconds become five.
  return static_cast<Int>(static_cast<double>(random.Between(minSeconds, maxSeconds) * NanosecondsPerSecond) /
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

struct ScheduledLike {
  Int DueAt = 0;  // Unix nanoseconds
  Server::Channel Channel;
  Int Player = 0;
  std::string Message;  // its key

  SAVED_FIELDS(ScheduledLike, DueAt, Channel, Player, Message)
};

struct BotChatState {
  std::vector<ScheduledMessage> Scheduled;
  std::vector<ScheduledLike> Likes;

  SAVED_FIELDS(BotChatState, Scheduled, Likes)
};

struct OlderChatState {
  bool IsGenerated = false;

  SAVED_FIELDS(OlderChatState, IsGenerated)
};

std::vector<Int> BotsOf(Game& game, const Guild* guild) {
  std::vector<Int> bots = guild ? guild->Members : std::vector<Int>();
  std::erase_if(bots, [&](Int member) { return !game.World.Players[member].IsBot(); });
  return bots;
}

void Schedule(Game& game, Random& random, const Channel& channel, Int writer, Occasion occasion, Int minSeconds,
              Int maxSeconds) {
  if (writer == 0) return;
  const Player& player = game.PlayerOf(writer);
  const Remark remark = PickPhrase(game, random, channel, player, occasion);
  if (remark.Text.empty()) return;
  auto& scheduled = game.World.State<BotChatState>().Scheduled;
  const Int due = game.NextTimestamp() + Delay(game, random, minSeconds, maxSeconds);
  scheduled.push_back({due, channel, writer, remark.Text});
  // The reply comes from a second bot of the writer's guild, so a lone bot gets none. Its delay
  // counts from the due time of the first remark, which keeps the two in order.
  auto others = BotsOf(game, game.FindGuild(player.Guild));
  std::erase(others, writer);
  if (!remark.Reply.empty() && !others.empty())
    scheduled.push_back({due + Delay(game, random, 12, 60), channel, random.Pick(others), remark.Reply});
}

Int PickBot(Game& game, Random& random, Int guild) {
  const auto bots = BotsOf(game, game.FindGuild(guild));
  return bots.empty() ? 0 : random.Pick(bots);
}

// A bot that reads the channel, other than the player on its side One.
Int PickListener(Game& game, Random& random, const Channel& channel) {
  // One is the side of the player who wrote, Other the opposite one. In a private chat only Other
  // can answer. With two guilds the rival's bots listen; in the chat of a single guild Other is 0
  // and its own bots do.
  switch (channel.Kind) {
    case Channel::Kind::Private:
      return game.PlayerOf(channel.Other).IsBot() ? channel.Other : 0;
    case Channel::Kind::Boss:
    case Channel::Kind::National: {
      std::vector<Int> bots;
      for (const auto& [id, player] : game.World.Players)
        if (player.IsBot() && (channel.Kind == Channel::Kind::Boss || NationalTeamOf(game, player) == channel.One))
          bots.push_back(id);
      return bots.empty() ? 0 : random.Pick(bots);
    }
    default:
      return PickBot(game, random, channel.Other != 0 ? channel.Other : channel.One);
  }
}

bool IsGreeting(const std::string& text) {
  constexpr std::string_view Greetings[] = {"hello", "hi", "hey", "cześć", "hej", "siema", "witam"};
  return std::ranges::any_of(Split(FoldCase(text), ' '), [&](const std::string& word) {
    // Compares whole words without their final punctuation: "Hi!!" matches, "this" does not. For a
    // word of punctuation alone find_last_not_of gives npos, and npos + 1 wraps to 0, so an empty
    // text is compared.
    return std::ranges::count(Greetings, std::string_view(word).substr(0, word.find_last_not_of("!.,?") + 1)) > 0;
  });
}

bool AsksForLine(const std::string& text) {
  const std::string folded = FoldCase(text);
  // The stem "lini" matches Polish forms such as "linia" and "linii". A question mark is required
  // as well, so a mere mention of a line is no question.
  const bool namesLine = folded.find("line") != folded.npos || folded.find("lini") != folded.npos;
  return namesLine && folded.find('?') != folded.npos;
}

void PostDueMessages(Game& game, Int now) {
  auto& scheduled = game.World.State<BotChatState>().Scheduled;
  // The player may have blocked the bot after the message was scheduled. In scheduled private
  // messages One is the bot and Other the player who reads.
  std::erase_if(scheduled, [&](const ScheduledMessage& message) {
    return message.Channel.Kind == Channel::Kind::Private &&
           HasBlocked(game.PlayerOf(message.Channel.Other), message.Writer);
  });
  for (auto& message : scheduled) {
    // For a message due at second 10 nothing happens before second 7; then the typing sign is sent
    // once, and the text goes out at 10. If no tick falls into these three seconds, the text is
    // posted without the sign.
    if (message.DueAt - TypingNanoseconds > now) continue;
    MarkBotSeen(game, message.Writer);
    if (message.DueAt <= now)
      PostMessage(game, message.Channel, message.Writer, {{"msg", message.Text}, {"t", "Normal"}});
    else if (!std::exchange(message.TypingShown, true))
      PushTyping(game, message.Channel, message.Writer);
  }
  // Has to use the same time as the loop: a later one would drop messages that were not posted.
  std::erase_if(scheduled, [&](const ScheduledMessage& message) { return message.DueAt <= now; });

  auto& likes = game.World.State<BotChatState>().Likes;
  for (const auto& like : likes)
    if (like.DueAt <= now && Messages(game, like.Channel).contains(like.Message))
      LikeMessage(game, like.Channel, like.Message, like.Player, true);
  std::erase_if(likes, [&](const ScheduledLike& like) { return like.DueAt <= now; });
}

void ScheduleIdleChat(Game& game, const Guild& guild, Int now) {
  // A reference, so the assignments below store the next time. 0 means not started: the first talk
  // comes after 5 to 15 seconds, later ones after 90 to 300, both divided by the speed.
  Int& next = game.NextBotChatAt[guild.Id];
  if (next == 0) next = now + Delay(game, game.Random, 5, 15);
  if (now < next) return;
  next = now + Delay(game, game.Random, 90, 300);
  ScheduleBotMessage(game, {Channel::Kind::Guild, guild.Id}, RandomBot(game, guild.Id), Occasion::Idle);
  if (!game.Random.Chance(0.3)) return;
  for (const auto& [id, battle] : game.World.Battles) {
    bool first = battle.Guild1 == guild.Id;
    const bool isPlayed = game.Now() >= battle.Start && game.Now() < BattleEnd(battle);
    if (!isPlayed || battle.IsTournament || (!first && battle.Guild2 != guild.Id)) continue;
    Int rival = first ? battle.Guild2 : battle.Guild1;
    // One is the rival, since its bot writes, and the visited guild reads as Other. One remark per
    // visit is enough, hence the return.
    ScheduleBotMessage(game, {Channel::Kind::Guilds, rival, guild.Id}, RandomBot(game, rival), Occasion::Rival);
    return;
  }
}

bool IsSeenOnline(Game& game, Int id) {
  const auto player = game.FindPlayer(id);
  return player && LastSeen(game, *player) >= game.Now();
}

// The members of a guild and of its opponents who are online.
std::set<Int> OnlineMembers(Game& game, Int id) {
  const Guild* guild = game.FindGuild(id);
  if (guild == nullptr) return {};
  std::set<Int> shown(guild->Members.begin(), guild->Members.end());
  for (const auto& [battleId, battle] : game.World.Battles) {
    const Int side = SideOf(battle, id);
    const auto rival = side == 0 ? nullptr : game.FindGuild(side == 1 ? battle.Guild2 : battle.Guild1);
    if (rival) shown.insert(rival->Members.begin(), rival->Members.end());
  }
  std::erase_if(shown, [&](Int member) { return !IsSeenOnline(game, member); });
  return shown;
}

// Adds the others whom the player sees: friends, and the players in a battle that the player is watching.
std::set<Int> WithOthersOnline(Game& game, const Player& player, std::set<Int> online) {
  // The set was passed by value, so the one that PushOnlinePlayers shares among guild members
  // stays free of a single player's friends.
  const auto add = [&](const std::vector<Int>& players) {
    std::ranges::copy_if(players, std::inserter(online, online.end()), [&](Int id) { return IsSeenOnline(game, id); });
  };
  add(FriendsOf(player));
  for (const auto& [id, observers] : game.Observers) {
    if (!observers.contains(player.Id)) continue;
    add(PlayersAgainstBoss(game, id));
    const auto battle = game.World.Battles.find(id);
    if (battle == game.World.Battles.end()) continue;
    for (Int guildId : {battle->second.Guild1, battle->second.Guild2})
      if (const Guild* guild = game.FindGuild(guildId)) add(guild->Members);
  }
  return online;
}

void PushOnlinePlayers(Game& game) {
  std::map<Int, std::set<Int>> members;  // by guild id
  for (Int id : game.OnlinePlayers()) {
    const Player* player = game.FindPlayer(id);
    if (player == nullptr) continue;
    // The guild's part is worked out once per tick, however many of its members are online.
    // Players without a guild share the entry for 0.
    const auto [guild, isNew] = members.try_emplace(player->Guild);
    if (isNew) guild->second = OnlineMembers(game, player->Guild);
    std::set<Int> online = WithOthersOnline(game, *player, guild->second);
    std::set<Int>& sent = game.SentOnlinePlayers[id];
    if (sent == online) continue;
    sent = std::move(online);
    game.Push(id, {{"onids", sent}});
  }
}

void TickBotChat(Game& game) {
  Int now = game.NextTimestamp();
  std::set<Int> guilds;
  for (Int id : game.OnlinePlayers())
    if (auto player = game.FindPlayer(id); player && player->Guild != 0) guilds.insert(player->Guild);
  for (Int id : guilds) ScheduleIdleChat(game, game.World.Guilds[id], now);
  PushOnlinePlayers(game);
  PostDueMessages(game, now);
}

void AddOnlinePlayersAtLogin(Call& call) {
  AddOnlinePlayers(call.Game, call.Me, call.Answer);
}

// A member of the new guild writes to the player in private, so that there is someone to talk to.
void WelcomeInPrivate(Game& game, Player& player, std::string_view activity, Int, Int) {
  if (activity != "join guild" || player.IsBot()) return;
  // Seeded by the player's id, so joining the same guild again picks the same bot while its
  // members are unchanged, and an existing chat with that bot prevents a second welcome.
  Random random(static_cast<std::uint64_t>(player.Id), "private welcome");
  Int writer = PickBot(game, random, player.Guild);
  if (writer == 0 || player.State<PrivateChatState>().Latest.contains(writer)) return;
  Schedule(game, random, {Channel::Kind::Private, writer, player.Id}, writer, Occasion::Private, 60, 90);
}

// The same words return only after all the others.
void AddPastMessages(Game& game, Random& random, Int guild, Int count, Int youngestHours, Int oldestHours) {
  Json& messages = Messages(game, {Channel::Kind::Guild, guild});
  const std::vector<PastTalk> talks = PastTalks(random);
  const std::vector<Int> bots = BotsOf(game, game.FindGuild(guild));
  if (bots.empty()) return;
  // The count can fall below 0, as a talk is not cut off: for 12 messages and talks of five, the
  // third talk is finished and 15 are written.
  for (std::size_t at = 0; count > 0; ++at) {
    // Start of the talk. The youngest age must leave room for the pauses that follow: one hour
    // holds 40 of them at 90 seconds before a talk would reach the present.
    Int time = game.NextTimestamp() - random.Between(youngestHours * 3600, oldestHours * 3600) * NanosecondsPerSecond;
    Int writer = random.Pick(bots), other = random.Pick(bots);
    // Takes somebody else from one end of the list. With a single bot both ends are the same, and
    // it talks to itself.
    if (other == writer) other = writer == bots.front() ? bots.back() : bots.front();
    for (const char* text : talks[at % talks.size()]) {
      messages[fmt::format("_{}", time)] = {{"p", writer}, {"t", "Normal"}, {"msg", text}};
      MarkBotSeen(game, writer, time / NanosecondsPerSecond);
      time += random.Between(15, 90) * NanosecondsPerSecond;
      std::swap(writer, other);
      --count;
    }
  }
}

const FeatureRegistration BotChatFeature(
    {.Name = "bot chat", .OnLogin = AddOnlinePlayersAtLogin, .OnTick = TickBotChat, .OnActivity = WelcomeInPrivate});

}  // namespace

void AddOnlinePlayers(Game& game, const Player& player, Json& answer) {
  // Remembered as sent, so the next tick pushes only a change.
  std::set<Int>& sent = game.SentOnlinePlayers[player.Id];
  sent = WithOthersOnline(game, player, OnlineMembers(game, player.Guild));
  answer["onids"] = sent;
}

void ScheduleBotMessage(Game& game, const Channel& channel, Int writer, Occasion occasion) {
  Schedule(game, game.Random, channel, writer, occasion, 4, 9);
}

void GenerateChatHistory(Game& game, Int guild) {
  constexpr Int MessageCount = 12, MaxAgeHours = 20;
  AddPastMessages(game, game.Random, guild, MessageCount, 1, MaxAgeHours);
}

void GenerateOlderChat(Game& game, Int id) {
  constexpr Int MessageCount = 110, YoungestHours = 21, OldestHours = 6 * 24;
  Guild& guild = game.GuildOf(id);
  // Sets the mark and leaves if it was already set, so the older talk is added once per guild.
  if (std::exchange(guild.State<OlderChatState>().IsGenerated, true)) return;
  Random random(static_cast<std::uint64_t>(id), "older chat");
  AddPastMessages(game, random, id, MessageCount, YoungestHours, OldestHours);
}

Int RandomBot(Game& game, Int id) {
  const auto bots = BotsOf(game, game.FindGuild(id));
  return bots.empty() ? 0 : game.Random.Pick(bots);
}

void ScheduleReactions(Game& game, const Channel& channel, const std::string& key, const std::vector<Int>& mentioned) {
  constexpr std::size_t MaxPending = 40;  // bots do not keep up with a flood of messages
  const auto& pending = game.World.State<BotChatState>();
  // Checked once per message, so the queue can pass the limit a little: from 39, a remark, its
  // reply and two likes make 43.
  if (pending.Scheduled.size() + pending.Likes.size() >= MaxPending) return;
  const Json& message = Messages(game, channel).at(key);
  Random random(static_cast<std::uint64_t>(game.NextTimestamp()), "reactions");
  const bool isPrivate = channel.Kind == Channel::Kind::Private;
  // Other types, such as card requests, are treated as empty text, which is neither a greeting nor
  // a question.
  const std::string text = message.value("t", "") == "Normal" ? message.value("msg", "") : "";
  const bool isGreeting = IsGreeting(text), isQuestion = AsksForLine(text);

  const auto answer = [&](Int writer) {
    if (writer == 0) return;
    const bool isOtherSide = isPrivate || (channel.HasTwoGuilds() && game.PlayerOf(writer).Guild == channel.Other);
    // The order matters: a greeting is greeted back even by a rival, and a rival who is asked
    // about a line still speaks as a rival.
    const Occasion occasion = isGreeting                  ? Occasion::Hello
                              : isOtherSide && !isPrivate ? Occasion::Rival
                              : isQuestion                ? Occasion::WhichLine
                                                          : Occasion::Answer;
    // The other side needs the channel mirrored, so that One is the writer's side again.
    Schedule(game, random, isOtherSide ? channel.FromOtherSide() : channel, writer, occasion, 4, 9);
  };
  bool isAnswered = false;
  // The exchange stands last in the condition, so only a bot of guild One uses up the single
  // answer. Further mentions are ignored.
  for (Int id : mentioned)
    if (auto bot = game.FindPlayer(id);
        bot && bot->IsBot() && bot->Guild == channel.One && !std::exchange(isAnswered, true))
      answer(id);
  if (!isAnswered && (isPrivate || isGreeting || isQuestion || random.Chance(0.6)))
    answer(PickListener(game, random, channel));

  if (isPrivate) return;
  for (Int likes = random.Between(0, 2); likes > 0; --likes)
    if (Int bot = PickListener(game, random, channel))
      game.World.State<BotChatState>().Likes.push_back(
          {game.NextTimestamp() + Delay(game, random, 5, 20), channel, bot, key});
}

}  // namespace Server
