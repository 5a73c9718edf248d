/*
 * Builds the world that a new game starts with: guilds full of bots, a season some days old, and
 * past chats. GenerateInitialWorld creates the guilds, AddGuild fills each one through AddBot, and
 * only then is the season begun and played, followed by the chat history of each guild. All draws
 * here come from one Random that starts from the world's seed, so adding, dropping or moving a
 * draw changes the rest of the world.
 */
#include "server/world/InitialWorld.h"

#include <algorithm>

#include "server/base/Text.h"
#include "server/features/battle/Battles.h"
#include "server/features/chat/BotChat.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"
#include "server/world/Names.h"

namespace Server {

namespace {

// The days played set the start of the season, its current day and the bots' pass points, so that
// the three fit together.
constexpr Int FirstSeason = 3, InitialDaysPlayed = 8;

// Adds a number to a name that another player has, because the two may meet in a battle.
std::string MakeUnique(const Game& game, const std::string& name, Int number) {
  std::string unique = name;
  // Captures the name by reference, so each round of the loop tests the latest attempt. If "Mara"
  // is taken and the number is 12, "Mara12" is tried next and then "Mara13".
  const auto hasName = [&](const auto& entry) { return entry.second.Name == unique; };
  while (std::ranges::any_of(game.World.Players, hasName)) unique = name + std::to_string(number++);
  return unique;
}

Player& AddBot(Game& game, Random& random, Int strongest) {
  Int now = game.Now();
  Player& bot = game.World.Players[game.World.NextPlayer];
  bot.Id = game.World.NextPlayer++;
  auto [name, country] = PickPerson(random);
  bot.Country = country;
  bot.Level = random.Between(std::max<Int>(1, strongest / 4), strongest);
  // Needs the level, which is the first number to try. The bot is among the players already, but
  // has no name yet, so it can't clash with itself.
  bot.Name = MakeUnique(game, name, bot.Level);
  bot.Xp = random.Between(LevelStart(bot.Level), LevelStart(bot.Level + 1) - 1);
  bot.Joined = now - random.Between(10, 700) * SecondsPerDay;
  bot.AvatarSince = bot.Joined;
  bot.LevelSince = now - random.Between(1, 9 * 24) * 3600;
  bot.LastSeen = now - random.Between(0, 2 * 24 * 60) * 60;
  // Draws of 0, 1 and 2 all give 0, while 3, 4 and 5 give 1, 2 and 3.
  bot.Shields = std::max<Int>(0, random.Between(0, 5) - 2);  // half of them have none
  bot.ShieldsBroken = random.Between(0, 20 * bot.Level);
  const auto& skins = game.StaticData.Entries("static_externalskins");
  // Two tries for a frame or a skin; a second find of the same kind replaces the first. Without
  // entries there is no valid range to draw from, so the loop is skipped.
  for (Int tries = skins.empty() ? 0 : 2; tries > 0; --tries) {
    auto skin = std::next(skins.begin(), random.Between(0, static_cast<Int>(skins.size()) - 1));
    (skin->second.value("frame", false) ? bot.Frame : bot.Skin) = ToNumber(skin->first).value_or(0);
  }
  // Between 75 and 225 percent of one pass point for each roll so far. With 10 rolls a day and a
  // draw of 150 that is 8 * 10 * 150 / 100 = 120. Dividing last keeps the fraction from being lost
  // early.
  bot.Pass.Points = InitialDaysPlayed * RollsPerDay(game, bot) * random.Between(75, 225) / 100;
  return bot;
}

// Shape, colour, pattern, emblem, and the colours of the last two.
std::vector<Int> PickBanner(Random& random) {
  // Values in braces are evaluated from left to right, so the four draws have a fixed order, which
  // arguments of a function call would not have.
  std::vector<Int> banner = {random.Between(0, 4), random.Between(0, 7), random.Between(0, 7), random.Between(0, 7)};
  // The first colour for patterns is a shade of the cloth, and the first two are light.
  const Int combination = banner[0] + banner[1] + banner[2] + banner[3];
  // Both colours follow from the sum of the four draws and take no draws of their own. A sum of 13
  // gives 13 % 3 = 1 and 13 / 3 % 2 = 0.
  banner.push_back(combination % 3);
  banner.push_back(combination / 3 % 2);
  return banner;
}

void AddGuild(Game& game, Random& random, std::size_t number, Int division) {
  Guild& guild = game.World.Guilds[game.World.NextGuild];
  guild.Id = game.World.NextGuild++;
  guild.Name = PickGuildName(number);
  guild.Description = PickMotto(random);
  guild.Banner = PickBanner(random);
  guild.Division = division;
  guild.Open = random.Chance(0.8);
  for (Int left = random.Between(12, 24); left > 0; --left) {
    // The highest level shrinks with the division: 50 in the first, 25 in the second, 16 in the
    // third.
    Player& member = AddBot(game, random, 50 / division);
    member.Guild = guild.Id;
    guild.Members.push_back(member.Id);
  }
  guild.Country = game.World.Players[guild.Members[0]].Country;
  guild.RequiredLevel = division == DivisionCount ? 1 : random.Between(1, 10);
  guild.Master = guild.Members[0];
  // Safe to index, as the loop above added at least 12 members.
  guild.Deputies = {guild.Members[1], guild.Members[2]};
}

}  // namespace

void GenerateInitialWorld(Game& game) {
  Random random(game.World.Seed, "world");
  for (std::size_t number = 0; number < DivisionCount * GuildsInDivision; ++number)
    AddGuild(game, random, number, static_cast<Int>(number) / GuildsInDivision + 1);
  Int day = LineCount * game.Options.LineSeconds;
  // Rounds down to a whole day before going back, so the season starts exactly on a day's
  // boundary.
  BeginSeason(game, FirstSeason, (game.Now() / day - InitialDaysPlayed) * day);
  // Set after BeginSeason and before PlaySeason, which thus finds the season on this day.
  game.World.Season.Day = InitialDaysPlayed;
  PlaySeason(game);
  for (const auto& [id, guild] : game.World.Guilds) GenerateChatHistory(game, id);
}

}  // namespace Server
