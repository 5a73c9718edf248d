/*
 * Fills the world with guilds of bots and gives it a season that is already under way.
 * MakeFirstWorld adds the guilds division by division, begins the season in the past, lets
 * PlaySeason work on it and then has RecallTalk run for each guild. One Dice, started from the
 * world's seed, passes through all the functions, so the order of the draws is part of the result:
 * one draw more or less changes everything drawn after it.
 */
#include "server/world/FirstWorld.h"

#include "server/base/Text.h"
#include "server/game/Battles.h"
#include "server/game/Company.h"
#include "server/game/Rules.h"
#include "server/game/Seasons.h"
#include "server/world/Names.h"

namespace Server {

namespace {

constexpr Int kFirstSeason = 3, kDaysPlayed = 8;

Player& AddBot(Game& game, Dice& dice, Int strongest) {
  Int now = game.Now();
  Player& bot = game.World.Players[game.World.NextPlayer];
  bot.Id = game.World.NextPlayer++;
  auto [name, country] = PickPerson(dice);
  bot.Name = name;
  bot.Country = country;
  // With a strongest level of 50 the range is 12 to 50; the lower end never falls below 1.
  bot.Level = dice.Between(std::max<Int>(1, strongest / 4), strongest);
  // Stays one point below the start of the next level, so points and level agree.
  bot.Xp = dice.Between(LevelStart(bot.Level), LevelStart(bot.Level + 1) - 1);
  bot.Joined = now - dice.Between(10, 700) * kDay;
  bot.LevelSince = now - dice.Between(1, 9 * 24) * 3600;
  bot.LastSeen = now - dice.Between(0, 2 * 24 * 60) * 60;
  bot.Shields = dice.Between(0, 5);
  bot.ShieldsBroken = dice.Between(0, 20 * bot.Level);
  const auto& skins = game.Statics.Entries("static_externalskins");
  // Two draws, each filling the frame or the skin, depending on the entry. Two of the same kind
  // leave only the second, and without any entries nothing is drawn, as the range would be empty.
  for (Int tries = skins.empty() ? 0 : 2; tries > 0; --tries) {
    auto skin = std::next(skins.begin(), dice.Between(0, static_cast<Int>(skins.size()) - 1));
    (skin->second.value("frame", false) ? bot.Frame : bot.Skin) = ToNumber(skin->first).value_or(0);
  }
  bot.Pass.Points = dice.Between(0, 900);
  return bot;
}

void AddGuild(Game& game, Dice& dice, std::size_t number, Int division) {
  Guild& guild = game.World.Guilds[game.World.NextGuild];
  guild.Id = game.World.NextGuild++;
  guild.Name = PickGuild(number);
  guild.Description = PickMotto(dice);
  guild.Banner = {dice.Between(0, 4), dice.Between(0, 7), dice.Between(0, 7), dice.Between(0, 7)};
  guild.Division = division;
  guild.Open = dice.Chance(0.8);
  for (Int left = dice.Between(12, 24); left > 0; --left) {
    // Lower divisions get weaker bots: up to level 50 in division 1, up to 25 in division 2.
    Player& member = AddBot(game, dice, 50 / division);
    member.Guild = guild.Id;
    guild.Members.push_back(member.Id);
  }
  guild.Country = game.World.Players[guild.Members[0]].Country;
  guild.RequiredLevel = division == kDivisions ? 1 : dice.Between(1, 10);
  guild.Master = guild.Members[0];
  // At least 12 members were added above, so the first three exist.
  guild.Deputies = {guild.Members[1], guild.Members[2]};
}

}  // namespace

void MakeFirstWorld(Game& game) {
  Dice dice(game.World.Seed, "world");
  for (std::size_t number = 0; number < kDivisions * kGuildsInDivision; ++number)
    AddGuild(game, dice, number, static_cast<Int>(number) / kGuildsInDivision + 1);
  Int day = kLines * game.Options.LineSeconds;
  // Whole division puts the start on the boundary of a day: anywhere within day 100, the season
  // begins with day 92.
  BeginSeason(game, kFirstSeason, (game.Now() / day - kDaysPlayed) * day);
  PlaySeason(game);
  for (const auto& [id, guild] : game.World.Guilds) RecallTalk(game, id);
}

}  // namespace Server
