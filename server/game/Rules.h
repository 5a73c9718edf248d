#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr Int MaxLevel = 100;

Int LevelStart(Int level);  // total experience needed to reach the level
Json Levels();
inline constexpr Int EnergyForDuplicate = 10;  // instead of an outfit that the player already has
// What a roll scores. The scripts of the training battles use the values of the first levels.
Int AttackPower(Int level);
Int CritPower(Int level);

Int EnergyLimit(const Player& player, Int now);
Int EnergyInterval(const Player& player, Int now);  // seconds per point of energy
void RenewEnergy(Player& player, Int now);

std::string DefaultName(Int player);
Player& NewPlayer(Game& game, std::string_view token);

// Grants a reward record: "en", "gems", "xp", "xp_pct", "softc", "spass_pts", and "items" with "items_amount". Adds any
// resulting level-up to `answer`.
void GiveReward(Game& game, Player& player, const Json& reward, Json& answer);
std::string ItemType(const Game& game, Int item);  // e.g. "ChestKey" or "Card"; empty if unknown
Int ItemQuality(const Game& game, Int item);       // at least 1
void AddItem(Player& player, Int item, Int count);
// The skin that a surprise item contains: the best one up to the item's quality that is new to the player, or else the
// next better one. A player who has them all gets the item that stands for gems. The player can see it before receiving
// the item, so it stays the same until the login after that.
Int SkinOfSurprise(const Game& game, Player& player, Int item);
Json RenewSurprises(const Game& game, Player& player);  // returns the skins by item
// Replaces the surprises of a reward by their skins. Clients show a surprise as the skin that comes next, so a result
// has to name the one that was won.
void ReplaceSurprises(const Game& game, Player& player, Json& reward);
Int RollsPerDay(const Game& game, const Player& bot);  // most bots play little, and a few play a lot
// The factor of the running boosts for "bon_att", "bon_gift" or "bon_xp".
double BoostOf(const Game& game, const Player& player, const char* stat);

Int BotDelay(const Game& game, Int seconds);  // how long a bot takes to answer, at the speed of this server
// Whether a bot that was asked at the time `since` answers by now. Also true if the clock was set back since.
bool HasBotDecided(const Game& game, Int since, Int seconds);

// When others last saw the player: now while a client is connected. A bot stays for some minutes after what it did.
Int LastSeen(const Game& game, const Player& player);
// Call for what a bot does that others can see. Does nothing for real players, whose requests count instead. `time` is
// set for what happened earlier.
void MarkBotSeen(Game& game, Int player, Int time = 0);

// Notifies every feature's OnActivity. The activities are "roll", "attack" and "attack bonus" (count is points),
// "crit", "shield", "win guild battle", "win country battle", "win line", "line points", "send gift", "open chest",
// "spend energy", "collect card", "guild chat", "attack boss", "join guild", "buy offer", "change skin", "champion",
// "spearhead", and "face <symbol>" (count is the number of dice showing it). `time` is set for what happened earlier,
// because the server may have been off.
void ReportActivity(Game& game, Player& player, std::string_view activity, Int count = 1, Int time = 0);

}  // namespace Server
