/*
 * Keeps daily counts of what players achieve and turns them into totals and 30-day changes.
 * CountActivity updates the player's StatisticsState as activities arrive, and TotalsOf and
 * RecentStatistics read it. For bots, both calculate figures from experience and a seeded random
 * stream instead of the stored state.
 */
#include "server/features/rankings/PlayerStatistics.h"

#include <algorithm>

#include "server/base/Random.h"
#include "server/base/Time.h"
#include "server/game/Feature.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

constexpr Int RecentDays = 30, PointsOfCard = 10;

struct StatisticsDay {
  Int Levels = 0, LinePoints = 0, CardPoints = 0, Rolls = 0;

  SAVED_FIELDS(StatisticsDay, Levels, LinePoints, CardPoints, Rolls)
};

struct StatisticsState {
  Int Level = 1;  // the last one seen
  Int LinePoints = 0, CardPoints = 0;
  std::map<Int, StatisticsDay> Days;  // by the number of the day; this period and the one before

  SAVED_FIELDS(StatisticsState, Level, LinePoints, CardPoints, Days)
};

Int Today(const Game& game) {
  return game.Now() / SecondsPerDay;
}

void CountActivity(Game& game, Player& player, std::string_view activity, Int count, Int) {
  auto& statistics = player.State<StatisticsState>();
  const Int today = Today(game);
  // Keeps 60 days, enough for two periods: on day 100, days 41 to 100 stay.
  std::erase_if(statistics.Days, [&](const auto& day) { return day.first <= today - 2 * RecentDays; });
  StatisticsDay& day = statistics.Days[today];
  // Levels gained since the last reported activity go to today. The stored level starts at 1, so a
  // player first seen at level 4 adds 3.
  day.Levels += player.Level - statistics.Level;
  statistics.Level = player.Level;
  if (activity == "line points") {
    day.LinePoints += count;
    statistics.LinePoints += count;
  } else if (activity == "collect card") {
    day.CardPoints += count * PointsOfCard;
    statistics.CardPoints += count * PointsOfCard;
  } else if (activity == "roll") {
    day.Rolls += count;
  }
}

// Adds up the 30 days that end `daysAgo`.
StatisticsDay SumOfDays(const Game& game, const StatisticsState& statistics, Int daysAgo) {
  StatisticsDay sum;
  const Int last = Today(game) - daysAgo;
  for (const auto& [number, day] : statistics.Days) {
    // On day 100 this takes days 71 to 100 for a `daysAgo` of 0, and 41 to 70 for 30.
    if (number > last || number <= last - RecentDays) continue;
    sum.Levels += day.Levels;
    sum.LinePoints += day.LinePoints;
    sum.CardPoints += day.CardPoints;
    sum.Rolls += day.Rolls;
  }
  return sum;
}

// The seed depends on the world and the bot's id, so repeated calls start the same stream and a
// bot's figures don't jump between requests.
Random StatisticsOfBot(const Game& game, const Player& bot) {
  return Random(game.World.Seed + static_cast<std::uint64_t>(bot.Id), "statistics");
}

}  // namespace

PlayerTotals TotalsOf(const Game& game, const Player& player) {
  const auto& own = player.State<StatisticsState>();
  if (!player.IsBot()) return {own.LinePoints, own.CardPoints};
  Random random = StatisticsOfBot(game, player);
  return {player.Xp / random.Between(20, 60), player.Xp / random.Between(10, 30)};
}

Json RecentStatistics(const Game& game, const Player& player) {
  StatisticsDay recent, before;
  if (player.IsBot()) {
    const Int rolls = RecentDays * RollsPerDay(game, player);  // each brings a point of experience
    const PlayerTotals totals = TotalsOf(game, player);
    // The part of a total earned by recent rolls: 300 points, 600 rolls and 3000 experience give
    // 60. The divisor is at least 1 for a bot without experience.
    const auto share = [&](Int total) { return total * std::min(rolls, player.Xp) / std::max<Int>(1, player.Xp); };
    Int level = player.Level;
    while (level > 1 && LevelStart(level) > player.Xp - rolls) --level;
    recent = {player.Level - level, share(totals.LinePoints), share(totals.CardPoints), rolls};
    // A new stream starts over, so this is its first draw: 120 with 300 recent rolls gives 360
    // before, and "dact" becomes -60.
    before.Rolls = rolls * StatisticsOfBot(game, player).Between(50, 150) / 100;
  } else {
    recent = SumOfDays(game, player.State<StatisticsState>(), 0);
    before = SumOfDays(game, player.State<StatisticsState>(), RecentDays);
  }
  return {{"lvl", recent.Levels},
          {"slp", recent.LinePoints},
          {"cpt", recent.CardPoints},
          {"act", recent.Rolls},
          {"dact", recent.Rolls - before.Rolls}};
}

namespace {

const FeatureRegistration PlayerStatisticsFeature({.Name = "player statistics", .OnActivity = CountActivity});

}  // namespace

}  // namespace Server
