#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/base/Json.h"
#include "server/game/FeatureStates.h"

namespace Server {

struct SeasonPass {
  Int Points = 0;
  Int Taken = 0, PremiumTaken = 0;              // bit n-1 is set once tier n is claimed
  Int FinalsTaken = 0, PremiumFinalsTaken = 0;  // number of claims of the repeatable last tier
  Int PremiumUntil = 0;

  bool operator==(const SeasonPass&) const = default;
};

struct Player : StateOwner {
  Int Id = 0;
  std::string Name, Country, Language, Info;
  std::vector<std::string> Logins;  // digests of the login tokens, in the order of their last login; empty for bots
  Int Joined = 0, LastSeen = 0;
  Int Guild = 0, KickedFrom = 0;
  std::map<Int, Int> GuildsLeft;  // leave time by guild id
  Int Level = 1, LevelSince = 0, Xp = 0, XpSafeUntil = 0;
  Int Energy = 0, EnergySince = 0, Shields = 0, ShieldsBroken = 0, Gems = 0, Coins = 0;
  Int SkirmishEnergy = 0;
  Int AvatarSince = 0;  // upload time; 0 if there is no avatar
  Int Skin = 0, Frame = 0;
  Int Platforms = 0;  // bit mask of linked accounts
  SeasonPass Pass;
  std::map<Int, Int> Items;          // count by item id
  Int DailyDay = 0, DailyTaken = 0;  // last claimed calendar day and the time of the claim
  bool InTutorial = false;

  bool IsBot() const { return Logins.empty(); }

  bool operator==(const Player&) const = default;
};

struct Guild : StateOwner {
  Int Id = 0;
  std::string Name, Country, Description;
  std::vector<Int> Banner;  // one choice for each element, in the order of the client's GuildBannerLook.json
  Int Division = 1;
  bool Open = true;
  Int RequiredLevel = 1;
  Int Master = 0;
  Int NextMessageToAllAt = 0;  // end of the cooldown for "/all" messages
  std::vector<Int> Deputies, Members;

  bool operator==(const Guild&) const = default;
};

struct Fighter {
  Int Player = 0;
  Int Side = 1;  // 1 for Guild1, 2 for Guild2
  bool Owner = false;
  Int Score = 0;
  Int ShieldsBroken = 0, ShieldsBrokenAt = 0;
  Int Recipe = 0;  // the one that the player has equipped; 0: none
  bool HasRolled = false;

  bool operator==(const Fighter&) const = default;
};

struct Battle {
  Int Id = 0, Guild1 = 0, Guild2 = 0, Division = 1;
  bool IsTournament = false;  // false for league battles
  Int Event = 0;              // the tournament's id
  bool HasOvertime = false;   // a draw is decided on another line
  Int Day = 1, Start = 0, LineSeconds = 0;
  std::vector<std::vector<Fighter>> Lines;
  std::vector<Int> Results;  // points of each closed line; negative if Guild2 won it
  Int Points1 = 0, Points2 = 0, LastSum1 = 0, LastSum2 = 0;
  Int Changes = 0;      // change counter; a resuming client reports the last value it saw
  Int PlayedTo = 0;     // the time up to which bot rolls have been simulated
  Int FirstChange = 0;  // clients that saw an earlier one know the fighters with whom the battle was announced

  bool operator==(const Battle&) const = default;
};

struct Fixture {
  Int Battle = 0, Guild1 = 0, Guild2 = 0, Division = 1, Day = 1, Start = 0;
  Int Points1 = 0, Points2 = 0, Lines1 = 0, Lines2 = 0;
  bool Done = false;

  bool operator==(const Fixture&) const = default;
};

struct Season {
  Int Number = 1, Start = 0, End = 0, Day = 0;  // Day is 0 until the first day begins
  std::vector<Fixture> Fixtures;
  bool CountsBattlesByGuild = false;  // false in one that began in an earlier version

  bool operator==(const Season&) const = default;
};

// The bots of a new world have the first player ids. Player and guild ids use separate ranges because clients keep both
// in one list.
inline constexpr Int FirstPlayer = 1001;

// All persistent state. References to players, guilds and battles stay valid until they are erased.
struct World : StateOwner {
  std::uint64_t Seed = 1;
  Int NextPlayer = FirstPlayer, NextGuild = 1000001, NextId = 1;
  std::map<Int, Player> Players;
  std::map<Int, Guild> Guilds;
  std::map<Int, Battle> Battles;  // running battles and the last finished round
  Server::Season Season;
};

Json Save(const World& world);
World Load(const Json& saved);  // throws if `saved` is not a valid world

// Brings `saved` up to date with `current` and returns a record of the changes, or an empty object if there are none.
// Changes that only come from bots playing, and LastSeen times, are not worth a write and do not count on their own.
Json RecordChanges(World& saved, const World& current);
void ApplyChanges(World& world, const Json& changes);

}  // namespace Server
