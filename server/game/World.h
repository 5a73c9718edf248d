#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/base/Json.h"

namespace Server {

struct SeasonPass {
  Int Points = 0;
  Int Taken = 0, PremiumTaken = 0;              // bit n-1: tier n
  Int FinalsTaken = 0, PremiumFinalsTaken = 0;  // how often the last tier was taken again
  Int PremiumUntil = 0;
};

struct Player {
  Int Id = 0;
  std::string Name, Country, Language, Info;
  std::vector<std::string> Logins;  // digests of the tokens of this player's devices, the newest last; none: a bot
  Int Joined = 0, LastSeen = 0;
  Int Guild = 0, KickedFrom = 0;
  std::map<Int, Int> GuildsLeft;  // guild, when
  Int Level = 1, LevelSince = 0, Xp = 0, XpSafeUntil = 0;
  Int Energy = 0, EnergySince = 0, Shields = 0, ShieldsBroken = 0, Gems = 0, Coins = 0;
  Int SkirmishEnergy = 0;
  Int AvatarSince = 0;  // 0: no picture
  Int Skin = 0, Frame = 0;
  Int Platforms = 0;  // linked accounts, one bit each
  SeasonPass Pass;
  std::map<Int, Int> Items;          // item, how many
  Int DailyDay = 0, DailyTaken = 0;  // last claimed day of the calendar, and when
  bool InTutorial = false;

  // What a feature keeps about a player, under the feature's name. Saved with the player.
  std::map<std::string, Json> Notes;

  bool IsBot() const { return Logins.empty(); }
};

struct Guild {
  Int Id = 0;
  std::string Name, Country, Description;
  std::vector<Int> Banner;  // shape, symbol, colours
  Int Division = 1;
  bool Open = true;
  Int RequiredLevel = 1;
  Int Master = 0;
  Int NextMessageToAllAt = 0;  // when its heads can write to all again
  std::vector<Int> Deputies, Members;
};

struct Fighter {
  Int Player = 0;
  Int Side = 1;  // 1 or 2: for which guild
  bool Owner = false;
  Int Score = 0;
  Int ShieldsBroken = 0, ShieldsBrokenAt = 0;
};

struct Battle {
  Int Id = 0, Guild1 = 0, Guild2 = 0, Division = 1;
  bool IsTournament = false;  // else of the season
  Int Day = 1, Start = 0, LineSeconds = 0;
  std::vector<std::vector<Fighter>> Lines;
  std::vector<Int> Results;  // of closed lines: points, negative for guild 2
  Int Points1 = 0, Points2 = 0, LastSum1 = 0, LastSum2 = 0;
  Int Changes = 0;   // a client that comes back tells the last one it saw
  Int PlayedTo = 0;  // until when the bots' rolls are counted
};

struct Fixture {
  Int Battle = 0, Guild1 = 0, Guild2 = 0, Division = 1, Day = 1, Start = 0;
  Int Points1 = 0, Points2 = 0, Lines1 = 0, Lines2 = 0;
  bool Done = false;
};

struct Season {
  Int Number = 1, Start = 0, End = 0, Day = 0;  // day 0: nothing played yet
  std::vector<Fixture> Fixtures;
};

// Everything that lasts. References to players, guilds and battles stay valid while they exist.
struct World {
  std::uint64_t Seed = 1;
  Int NextPlayer = 1001, NextGuild = 1000001, NextId = 1;  // apart, because clients keep both in one list
  std::map<Int, Player> Players;
  std::map<Int, Guild> Guilds;
  std::map<Int, Battle> Battles;  // the running ones and the last finished round
  Server::Season Season;
  std::map<std::string, Json> Notes;  // what each room keeps, under its name
};

Json Save(const World& world);
World Load(const Json& saved);  // throws when it is no world

}  // namespace Server
