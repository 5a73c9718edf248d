/*
 * Makes bots chat and shows who is present, driven by Tick. Remarks are not written at once:
 * SpeakLater puts them into a planned list in the game's notes, and a later tick first shows the
 * bot typing and then writes the text. Guilds take part while one of their players is here, but
 * remarks already planned are written regardless.
 */
#include "server/game/Company.h"

#include <algorithm>
#include <map>

#include <fmt/format.h>

// One person alone on the server still has company: bots talk, answer and come and go.

namespace Server {

namespace {

const std::map<Occasion, std::vector<const char*>> kLines = {
    {Occasion::Idle,
     {"Anyone got energy left for the last line?", "Line 3 looks shaky, let's roll there", "brb, dinner 🍲",
      "Three crits in a row today!!", "Who took my line? 😄", "Good morning everyone ☀️",
      "Keep your x5 for the final hour", "We are ahead, don't fall asleep", "My dice hate me today",
      "Just reached a new level, finally", "Kto jeszcze dzisiaj gra?", "That was close on line 2",
      "I have two gifts to give away later", "One more win and we climb a place"}},
    {Occasion::Answer,
     {"Haha, true", "On it!", "Sure, give me a minute", "👍", "Where? Which line?", "Good idea",
      "Can't now, later today", "Hey! Nice to hear from you", "Ok!", "Maybe after the next line"}},
    {Occasion::Praise, {"Wow, what a hit! 🔥", "Great crit!", "They felt that one", "Beautiful shot 👏", "Keep going!"}},
    {Occasion::Rival,
     {"Good game so far!", "You will not hold that line 😏", "Lucky dice, admit it", "See you on the last line",
      "Respect for that comeback", "We are just warming up"}},
    {Occasion::Welcome,
     {"Welcome! 🎉", "Hi there, good to have you", "A new face! Welcome", "Hello! Roll whenever you can"}},
};

// Stamps count nanoseconds, while LastSeen and presence use whole seconds.
constexpr Int kSecond = 1'000'000'000;
constexpr Int kTyping = 3 * kSecond;

// Draws whole seconds and divides them by the speed: 10 seconds at speed 2 become 5,000,000,000
// nanoseconds, or 5 seconds.
Int Soon(Game& game, Int fewest, Int most) {
  return static_cast<Int>(static_cast<double>(game.Dice.Between(fewest, most) * kSecond) / game.Options.Speed);
}

Channel ChannelFrom(const Json& note) {
  return {static_cast<enum Channel::Kind>(note["kind"].get<int>()), note["one"], note["other"]};
}

void SayWhatIsDue(Game& game, Int now) {
  Json& planned = game.Notes("company")["planned"];
  Json left = Json::array();
  // Takes the list out and leaves an empty one, so remarks planned during the loop do not disturb
  // it. They are appended to the remaining ones afterwards.
  for (auto& note : std::exchange(planned, Json::array())) {
    Int at = note["at"], writer = note["writer"];
    if (at <= now) {
      Write(game, ChannelFrom(note), writer, {{"msg", note["text"]}, {"t", "Normal"}});
      continue;
    }
    // A remark due at second 10 shows typing from second 7, once. If no tick falls in between, it
    // is written without this notice.
    if (at - kTyping <= now && !note["typing"]) {
      TellWriting(game, ChannelFrom(note), writer);
      note["typing"] = true;
    }
    left.push_back(std::move(note));
  }
  for (auto& note : planned) left.push_back(std::move(note));
  planned = std::move(left);
}

void KeepTalking(Game& game, const Guild& guild, Int now) {
  Int& next = game.TalksAgain[guild.Id];
  // Zero marks a guild not seen before. It gets a first pause instead of talking immediately.
  if (next == 0) next = now + Soon(game, 5, 15);
  if (now < next) return;
  next = now + Soon(game, 25, 70);
  SpeakLater(game, {Channel::Kind::Guild, guild.Id}, SomeBot(game, guild.Id), Occasion::Idle);
  if (!game.Dice.Chance(0.3)) return;
  for (const auto& [id, battle] : game.World.Battles) {
    bool first = battle.Guild1 == guild.Id;
    if (!first && battle.Guild2 != guild.Id) continue;
    Int rival = first ? battle.Guild2 : battle.Guild1;
    // Only the first battle found gets a remark, written by a bot of the opposing guild.
    return SpeakLater(game, {Channel::Kind::Guilds, rival, guild.Id}, SomeBot(game, rival), Occasion::Rival);
  }
}

// Bots count as present for some minutes after their last roll.
void TellWhoIsHere(Game& game, const Guild& guild, Int second) {
  constexpr Int kStays = 300;
  std::vector<Int> present;
  for (Int member : guild.Members) {
    auto player = game.FindPlayer(member);
    // A bot last seen at second 1000 counts until 1299 and is gone at 1300, unless it is here
    // otherwise.
    if (player && (game.IsHere(member) || (player->IsBot() && second - player->LastSeen < kStays)))
      present.push_back(member);
  }
  auto& told = game.Present[guild.Id];
  // Members hear about presence only when the list changes. It follows the order of the members,
  // so a new order counts as a change too.
  if (told == present) return;
  told = present;
  game.Tell(guild.Members, {{"onids", present}});
}

void Tick(Game& game) {
  Int now = game.Stamp();
  // A set, so that a guild with several players here has one turn per tick.
  std::set<Int> guilds;
  for (Int id : game.Here())
    if (auto player = game.FindPlayer(id); player && player->Guild != 0) guilds.insert(player->Guild);
  for (Int id : guilds) {
    const Guild& guild = game.World.Guilds[id];
    KeepTalking(game, guild, now);
    TellWhoIsHere(game, guild, now / kSecond);
  }
  SayWhatIsDue(game, now);
}

void Welcome(Call& call) {
  call.Answer["onids"] = call.Game.Present[call.Me.Guild];
}

const OpenRoom kRoom({.Name = "company", .Welcome = Welcome, .Tick = Tick});

}  // namespace

void SpeakLater(Game& game, const Channel& channel, Int writer, Occasion occasion) {
  // SomeBot returns 0 when there is no bot to speak, so callers need not check.
  if (writer == 0) return;
  game.Notes("company")["planned"].push_back({{"at", game.Stamp() + Soon(game, 4, 9)},
                                              {"kind", static_cast<int>(channel.Kind)},
                                              {"one", channel.One},
                                              {"other", channel.Other},
                                              {"writer", writer},
                                              {"text", game.Dice.Pick(kLines.at(occasion))},
                                              {"typing", false}});
}

void RecallTalk(Game& game, Int guild) {
  constexpr Int kRemarks = 12, kHours = 20;
  Json& messages = Messages(game, {Channel::Kind::Guild, guild});
  for (Int remark = 0; remark < kRemarks; ++remark) {
    // Backdates the remark by between one minute and 20 hours, 72,000 seconds, so a guild starts
    // with a chat history.
    Int when = game.Stamp() - game.Dice.Between(60, kHours * 3600) * kSecond;
    Json entry = {{"p", SomeBot(game, guild)}, {"t", "Normal"}};
    entry["msg"] = game.Dice.Pick(kLines.at(game.Dice.Chance(0.7) ? Occasion::Idle : Occasion::Answer));
    messages[fmt::format("_{}", when)] = std::move(entry);
  }
}

Int SomeBot(Game& game, Int id) {
  auto guild = game.FindGuild(id);
  // Works on a copy, because the erasing below must not remove members from the guild.
  std::vector<Int> bots = guild ? guild->Members : std::vector<Int>();
  std::erase_if(bots, [&](Int member) { return !game.World.Players[member].IsBot(); });
  return bots.empty() ? 0 : game.Dice.Pick(bots);
}

}  // namespace Server
