/*
 * Answers requests for the league and the rankings, and adds the league at login and return for
 * guild members. RankedBy sorts pointers to the world's players or guilds; zone and country lists
 * are filtered copies that keep this order. Ladders show at most 50 rows, while Place searches the
 * whole list, so a caller can be told place 73. The pointers stay valid only as long as the
 * world's entries do, so the lists must not outlive the request.
 */
#include <algorithm>

#include "server/features/guilds/Guilds.h"
#include "server/features/rankings/PlayerStatistics.h"
#include "server/features/seasons/Seasons.h"
#include "server/features/tournaments/Tournaments.h"

// The league schedule, the league table and the global rankings.

namespace Server {

namespace {

constexpr std::size_t LadderSize = 50;

void GetLeague(Call& call) {
  AddLeague(call.Game, call.Game.GuildOf(call.Me), call.Answer);
}

template <class Entry, class Value>
std::vector<const Entry*> RankedBy(const std::map<Int, Entry>& all, Value value) {
  std::vector<const Entry*> best;
  for (const auto& [id, entry] : all) best.push_back(&entry);
  // Equal values keep the map's order, lowest id first. The value is calculated again during
  // comparisons, so it must not change while sorting and should be cheap.
  std::ranges::stable_sort(best, std::greater(), [&](const Entry* entry) { return value(*entry); });
  return best;
}

template <class Entry>
Int Place(const std::vector<const Entry*>& best, Int id) {  // 1-based; 0 if not ranked
  auto found = std::ranges::find(best, id, [](const Entry* entry) { return entry->Id; });
  return found == best.end() ? 0 : found - best.begin() + 1;
}

// Keeps the players or guilds of the country's region.
template <class Entry>
void KeepZoneOf(const std::string& country, std::vector<const Entry*>& best) {
  const std::vector<std::string> continent = ContinentOf(country);
  std::erase_if(best, [&](const Entry* entry) { return std::ranges::count(continent, entry->Country) == 0; });
}

// The season points of the guild's members.
Int GuildScore(const Game& game, const Guild& guild) {
  Int score = 0;
  // Throws if a member isn't among the world's players, so Members must hold existing ids.
  for (Int member : guild.Members) score += game.World.Players.at(member).Pass.Points;
  return score;
}

void GetLeagueStats(Call& call) {
  auto guilds = RankedBy(call.Game.World.Guilds, [&](const Guild& guild) { return GuildScore(call.Game, guild); });
  auto rank = [&](auto ranked) {
    // An empty list, possible for the zone, gives id and score 0.
    Int top = ranked.empty() ? 0 : ranked[0]->Id;
    AddGuildSummary(call.Game, top, call.Answer);
    return Json{{"cur_g_pos", Place(ranked, call.Me.Guild)},
                {"id", top},
                {"score", ranked.empty() ? 0 : GuildScore(call.Game, *ranked[0])}};
  };
  auto zone = guilds;
  KeepZoneOf(call.Game.GuildOf(call.Me).Country, zone);
  call.Answer["ls_guild_ranks"] = {{"global", rank(guilds)}, {"zone", rank(zone)}};
}

void GetSeasonRanking(Call& call) {
  auto ids = SeasonRanking(call.Game);
  // Cut before the loop, so that players are added to the answer for at most 50 ids.
  if (ids.size() > LadderSize) ids.resize(LadderSize);
  for (Int id : ids) AddPlayerWithGuild(call.Game, id, call.Answer);
  call.Answer["players_season_ranking"] = ids;
  call.Answer["players_season_ranking_season_no"] = call.Game.World.Season.Number;
}

void GetPlayerRankings(Call& call) {
  std::string kind = call.Request.Text("ranking_kind");
  // A kind other than "level" or "linepoints" is ranked by card points.
  auto value = [&](const Player& player) {
    if (kind == "level") return player.Level;
    const PlayerTotals totals = TotalsOf(call.Game, player);
    return kind == "linepoints" ? totals.LinePoints : totals.CardPoints;
  };
  // Experience breaks ties: of two players at level 12, the one with 5000 comes before the one
  // with 4000.
  auto players =
      RankedBy(call.Game.World.Players, [&](const Player& player) { return std::pair(value(player), player.Xp); });
  auto ladder = [&](auto ranked) {
    Json rows = Json::array();
    for (const Player* player : ranked) {
      if (rows.size() == LadderSize) break;
      rows.push_back({player->Id, value(*player)});
      AddPlayer(call.Game, player->Id, call.Answer);
    }
    // "my" gives the caller's place in this list, which may lie beyond the last row, or 0 if
    // absent.
    return Json{{"ladder", rows}, {"my", {Place(ranked, call.Me.Id), value(call.Me)}}};
  };
  auto country = players;
  std::erase_if(country, [&](const Player* player) { return player->Country != call.Me.Country; });
  auto zone = players;
  KeepZoneOf(call.Me.Country, zone);
  call.Answer["prankings"] = {
      {kind, {{"global", ladder(players)}, {"zone", ladder(zone)}, {"country", ladder(country)}}}};
}

struct LevelGrowth {
  Int Levels = 0, Percent = 0;
};

// Compares the levels gained in the last 30 days with the members' sum before. Members at 12 and
// 10 who gained 2 and 0 had 20 together, so growth is 2 levels or 10 percent. A sum of 0, as in an
// empty guild, gives 0 percent instead of dividing by it.
LevelGrowth GrowthOf(Game& game, const Guild& guild) {
  Int before = 0, growth = 0;
  for (Int id : guild.Members) {
    const Player& member = game.PlayerOf(id);
    const Int gained = RecentStatistics(game, member)["lvl"];
    growth += gained;
    before += member.Level - gained;
  }
  return {growth, before > 0 ? growth * 100 / before : 0};
}

void GetGuildRankings(Call& call) {
  const auto& world = call.Game.World;
  auto guilds = RankedBy(world.Guilds, [&](const Guild& guild) { return GuildScore(call.Game, guild); });
  auto strongest = RankedBy(world.Guilds, [&](const Guild& guild) { return GuildPower(call.Game, guild); });
  // Lines by guild, gathered from the tables of the divisions. Looking up a guild that is in none
  // of them gives 0.
  std::map<Int, Int> lines;
  for (Int division = 1; division <= DivisionCount; ++division)
    for (const auto& standing : LeagueTable(call.Game, division)) lines[standing.Guild] = standing.Lines;
  auto ladder = [&](auto ranked) {
    Json rows = Json::array();
    for (const Guild* guild : ranked) {
      if (rows.size() == LadderSize) break;
      // The score shown is the season score, even in the "power" ladder, whose order comes from
      // GuildPower, so scores there need not fall from row to row.
      rows.push_back({guild->Id, GuildScore(call.Game, *guild), lines[guild->Id]});
      AddGuildSummary(call.Game, guild->Id, call.Answer);
    }
    return rows;
  };
  // Without a guild, the player's own country decides the zone and country lists.
  auto own = call.Game.FindGuild(call.Me.Guild);
  const std::string home = own ? own->Country : call.Me.Country;
  auto country = guilds;
  std::erase_if(country, [&](const Guild* guild) { return guild->Country != home; });
  auto zone = guilds;
  KeepZoneOf(home, zone);
  std::map<Int, LevelGrowth> growthOf;
  // Worked out before sorting because GrowthOf goes through the members, and the sort asks for its
  // values repeatedly.
  for (const auto& [id, guild] : call.Game.World.Guilds) growthOf[id] = GrowthOf(call.Game, guild);
  // Percent decides first, then levels: 10 percent from 4 levels ranks above 10 percent from 2.
  const auto growing = RankedBy(call.Game.World.Guilds, [&](const Guild& guild) {
    return std::pair(growthOf[guild.Id].Percent, growthOf[guild.Id].Levels);
  });
  Json growth = Json::array();
  for (const Guild* guild : growing)
    if (growth.size() < LadderSize)
      growth.push_back({guild->Id, growthOf[guild->Id].Levels, growthOf[guild->Id].Percent});
  // For a player without a guild, places and figures in "cur_g" are 0, since guild 0 isn't found
  // and the map lookups create zero entries.
  call.Answer["grankings"] = {{"top",
                               {{"global", ladder(guilds)},
                                {"zone", ladder(zone)},
                                {"country", ladder(country)},
                                {"power", ladder(strongest)},
                                {"fastest_growing", growth}}},
                              {"cur_g",
                               {{"r",
                                 {{"global", Place(guilds, call.Me.Guild)},
                                  {"zone", Place(zone, call.Me.Guild)},
                                  {"country", Place(country, call.Me.Guild)},
                                  {"power", Place(strongest, call.Me.Guild)},
                                  {"fastest_growing", Place(growing, call.Me.Guild)},
                                  {"s", own ? GuildScore(call.Game, *own) : 0},
                                  {"wl", lines[call.Me.Guild]},
                                  {"lvl_growth", growthOf[call.Me.Guild].Levels},
                                  {"lvl_growth_pct", growthOf[call.Me.Guild].Percent}}},
                                {"d", {{"zone", home}, {"country", home}, {"is_rest_of_world", false}}}}}};
}

// Players without a guild are left out, as GetLeague works on the caller's guild.
void AddOwnLeague(Call& call) {
  if (call.Me.Guild != 0) GetLeague(call);
}

const FeatureRegistration SeasonsFeature({.Name = "season",
                                          .Tasks = {{"battle/getleague", GetLeague},
                                                    {"player/getleague", GetLeague},
                                                    {"battle/getleagueranking", GetLeague},
                                                    {"battle/getleaguestats", GetLeagueStats},
                                                    {"player/getindividualseasonranking", GetSeasonRanking},
                                                    {"player/getplayerrankings", GetPlayerRankings},
                                                    {"guild/getguildrankings", GetGuildRankings}},
                                          .OnLogin = AddOwnLeague,
                                          .OnReturn = AddOwnLeague});

}  // namespace

// Adds the schedule and table of the guild's division, with a summary for each guild in the table.
void AddLeague(Game& game, const Guild& guild, Json& answer) {
  Json schedule = Json::array(), ranking = Json::array();
  for (const auto& fixture : game.World.Season.Fixtures) {
    if (fixture.Division != guild.Division) continue;
    const auto battle = game.World.Battles.find(fixture.Battle);
    // A battle still stored and not done shows its live points; otherwise the fixture's own points
    // are used. A done battle that is still stored keeps its id, so it can be opened, while one
    // that isn't stored gets 0.
    const bool isKept = battle != game.World.Battles.end(), isRunning = isKept && !fixture.Done;
    schedule.push_back({{"b", isKept ? fixture.Battle : 0},  // 0: there is nothing to open
                        {"g1", fixture.Guild1},
                        {"g2", fixture.Guild2},
                        {"r1", isRunning ? battle->second.Points1 : fixture.Points1},
                        {"r2", isRunning ? battle->second.Points2 : fixture.Points2},
                        {"ts", fixture.Start}});
  }
  for (const auto& standing : LeagueTable(game, guild.Division)) {
    ranking.push_back({standing.Guild, standing.Lines, standing.Battles, standing.Done});
    AddGuildSummary(game, standing.Guild, answer);
  }
  answer["league_preview"] = schedule;
  answer["league_ranking"] = ranking;
}

}  // namespace Server
