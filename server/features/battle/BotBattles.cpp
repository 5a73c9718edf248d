/*
 * Plays the guild bots on one line of a battle. PlayBots picks one of two ways: a watched battle
 * with a short gap gets single attacks at random moments, each pushed at once, while a long or
 * unwatched gap goes to PlayGap, which condenses it into a few strong attacks. Both ways score
 * through Attack and steer the bots' lead towards WantedLead. battle.PlayedTo marks how far time
 * has been simulated, and game.NextBotAttackAt holds the moment of the next live attack.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "server/features/battle/Battles.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// How the bots play a battle. They fight for both guilds alike, and the lead changes hands, so that the points of real
// players often decide a line.

namespace Server {

namespace {

constexpr double CalmRate = 0.5, RushRate = 4;  // attacks a second, if both guilds are full
constexpr Int RushInterval = 100, RushSeconds = 15, FinalRushSeconds = 120;
constexpr Int MaxLiveGap = 5;          // longer gaps are simulated at once, with fewer and stronger attacks
constexpr Int UnwatchedInterval = 60;  // how often a battle that nobody watches is simulated
constexpr Int AttacksPerGap = 8;
constexpr double CritChance = 0.06, CritChanceAgainstPlayers = 0.2;
constexpr double ShieldChance = 0.02;  // of an attack; about a third of the critical hits then meets a shield
constexpr Int MaxBotShields = 3;

std::vector<Player*> BotsOf(Game& game, Int guildId) {
  std::vector<Player*> bots;
  auto guild = game.FindGuild(guildId);
  for (Int member : guild ? guild->Members : std::vector<Int>())
    if (auto player = game.FindPlayer(member); player && player->IsBot()) bots.push_back(player);
  return bots;
}

// Index 0 holds the bots of Guild1, index 1 those of Guild2. Callers check AreEmpty before they
// pick from either side.
struct Sides {
  std::vector<Player*> Bots[2];

  Sides(Game& game, const Battle& battle) : Bots{BotsOf(game, battle.Guild1), BotsOf(game, battle.Guild2)} {}
  bool AreEmpty() const { return Bots[0].empty() || Bots[1].empty(); }
  double Fullness() const {
    return static_cast<double>(Bots[0].size() + Bots[1].size()) / (2 * static_cast<double>(MaxGuildMembers));
  }
};

// The battle id shifts the cycle, so that battles do not all rush at the same time. The final rush
// is capped by the line's length: lines of 600 seconds get 60 seconds before the penalty, not 120.
bool IsRush(const Game& game, const Battle& battle, Int line, Int now) {
  return (now + 37 * battle.Id) % RushInterval < RushSeconds ||
         PenaltyStart(game, battle, line) - now < std::min(FinalRushSeconds, battle.LineSeconds / 10);
}

// The lead of the first guild's bots that they drift towards, as a number of attacks.
double WantedLead(const Battle& battle, Int line, Int now) {
  // The seed depends only on the battle and the line, so repeated calls follow one curve as time
  // passes. The waves swing 3 and 11 times per line and together stay within 15 attacks either
  // way.
  Random random(static_cast<std::uint64_t>(battle.Id * LineCount + line), "lead");
  double passed = static_cast<double>(now - LineStart(battle, line)) / static_cast<double>(battle.LineSeconds);
  auto wave = [&](double count) { return std::sin(2 * std::numbers::pi * (random.Fraction() + count * passed)); };
  return 10 * wave(3) + 5 * wave(11);
}

// Scores of real players are left out, so the bots do not make up for what those achieve.
Int LeadOfBots(Game& game, const Battle& battle, Int line) {
  Int lead = 0;
  for (const auto& fighter : battle.Lines[static_cast<std::size_t>(line)])
    if (auto player = game.FindPlayer(fighter.Player); player && player->IsBot())
      lead += fighter.Side == 1 ? fighter.Score : -fighter.Score;
  return lead;
}

// Returns the victim of a critical hit, or 0.
Int Attack(Game& game, Battle& battle, Int line, Fighter& fighter, Player& bot, Int strength) {
  // One draw decides both special cases: the bottom 6 per cent try a critical hit, the top 2 per
  // cent add a shield and still attack normally.
  const double luck = game.Random.Fraction();
  if (luck >= 1 - ShieldChance) bot.Shields = std::min(MaxBotShields, bot.Shields + 1);
  Int victim = luck < CritChance ? RandomOpponent(game, battle, line, fighter) : 0;
  auto opponent = game.FindPlayer(victim);
  if (opponent && (opponent->IsBot() || game.Random.Chance(CritChanceAgainstPlayers))) {
    ApplyCrit(game, fighter, *opponent, strength * CritPower(bot.Level) / 2);
    return victim;
  }
  // Also reached if a critical hit found no opponent or spared a real player. With a power of 100
  // and strength 1 this adds 25, 50 or 75, on average half the power, as critical hits are halved
  // too.
  fighter.Score += strength * AttackPower(bot.Level) * game.Random.Between(1, 3) / 4;
  return 0;
}

void AttackOnce(Game& game, Battle& battle, Int line) {
  Sides sides(game, battle);
  if (sides.AreEmpty()) return;
  Player* bots[2] = {game.Random.Pick(sides.Bots[0]), game.Random.Pick(sides.Bots[1])};
  // Measured in attacks. If the wanted lead is 4 and the bots lead by 200 points at a power of
  // 100, the first side is 2 behind and attacks with a chance of 0.7. The clamp leaves each side
  // at least 0.15.
  double behind = WantedLead(battle, line, game.Now()) - static_cast<double>(LeadOfBots(game, battle, line)) /
                                                             static_cast<double>(AttackPower(bots[0]->Level));
  Player& bot = *bots[game.Random.Chance(0.5 + std::clamp(behind / 10, -0.35, 0.35)) ? 0 : 1];
  bot.LastSeen = game.Now();
  Fighter& fighter = FighterOf(battle, line, bot);
  Int victim = Attack(game, battle, line, fighter, bot, 1);
  Json changes = {{"fighters", {{std::to_string(line), Json::array({FighterView(game, fighter)})}}}};
  if (victim != 0) changes["critrel"] = {bot.Id, victim};
  PushToWatchers(game, battle, std::move(changes));
}

void PlayGap(Game& game, Battle& battle, Int line, Int from, Int to) {
  Sides sides(game, battle);
  // The average over a rush cycle: 0.5 + 3.5 * 15 / 100 = 1.025 attacks a second. With full guilds
  // at speed 1, 60 seconds give 61 attacks, played as 8 of strength 7.
  double rate = CalmRate + (RushRate - CalmRate) * RushSeconds / RushInterval;
  double attacks = rate * sides.Fullness() * game.Options.Speed * static_cast<double>(to - from);
  // Less than one expected attack becomes a whole one with that probability, so short gaps keep
  // the right average.
  if (sides.AreEmpty() || (attacks < 1 && !game.Random.Chance(attacks))) return;
  Int count = std::clamp<Int>(static_cast<Int>(attacks), 1, AttacksPerGap);
  Int strength = std::max<Int>(1, static_cast<Int>(attacks) / count);
  for (Int at = 0; at < count; ++at) {
    Player& bot = *game.Random.Pick(sides.Bots[at % 2]);
    bot.LastSeen = std::max(bot.LastSeen, to);  // this battle may be older than others that were caught up
    Attack(game, battle, line, FighterOf(battle, line, bot), bot, strength);
  }
  if (strength > 1) {  // such strong attacks would decide the line
    Player* one = game.Random.Pick(sides.Bots[0]);
    // Sets the bots' lead to the wanted one. If 500 is wanted and they lead by 800, missing is
    // -300 and a bot of the second side gets 300 points.
    Int missing = static_cast<Int>(WantedLead(battle, line, to) * static_cast<double>(AttackPower(one->Level))) -
                  LeadOfBots(game, battle, line);
    if (missing < 0) one = game.Random.Pick(sides.Bots[1]);
    FighterOf(battle, line, *one).Score += std::abs(missing);
  }
  if (Watchers(game, battle).empty())
    ++battle.Changes;
  else
    PushToWatchers(game, battle, {{"fighters", {{std::to_string(line), LineView(game, battle, line)}}}});
}

}  // namespace

void PlayBots(Game& game, Battle& battle, Int line, Int until) {
  Int gap = until - battle.PlayedTo, penalty = PenaltyStart(game, battle, line);
  bool isWatched = !Watchers(game, battle).empty(), isLineEnd = until >= LineStart(battle, line + 1);
  if (gap > MaxLiveGap || !isWatched) {
    // PlayedTo stays where it is, so the gap grows until it is worth simulating. The end of a line
    // cannot wait, because a later call for the next line starts no earlier than that line.
    if (gap < UnwatchedInterval && !isWatched && !isLineEnd) return;
    Int from = std::max(battle.PlayedTo, LineStart(battle, line)), to = std::min(until, penalty);
    if (from < to) PlayGap(game, battle, line, from, to);
    battle.PlayedTo = std::max(battle.PlayedTo, until);
    return;
  }
  battle.PlayedTo = std::max(battle.PlayedTo, until);
  Int now = game.NextTimestamp();
  Int& next = game.NextBotAttackAt[battle.Id];
  if (until >= penalty || next > now) return;
  double rate = (IsRush(game, battle, line, until) ? RushRate : CalmRate) * Sides(game, battle).Fullness();
  auto pause = [&] {
    // Exponential pauses make the attacks come at random but keep the rate: at 0.5 a second, a
    // draw of 0.5 gives about 1.4 seconds. The lower bound avoids dividing by zero when there are
    // no bots, and the cap keeps the result within an Int.
    double seconds = -std::log(1 - game.Random.Fraction()) / std::max(rate * game.Options.Speed, 1e-9);
    return static_cast<Int>(std::min(seconds, 3600.0) * NanosecondsPerSecond);
  };
  // A schedule that is long out of date starts afresh, as otherwise the loop would fire all the
  // overdue attacks in one burst.
  if (next < now - MaxLiveGap * NanosecondsPerSecond) next = now + pause();
  for (; next <= now; next += pause()) AttackOnce(game, battle, line);
}

}  // namespace Server
