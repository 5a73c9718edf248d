#include "server/features/seasons/Seasons.h"

#include <algorithm>

#include "server/features/battle/Battles.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/tournaments/Tournaments.h"
#include "server/game/Feature.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

// The option for the length of a line applies from the next season on.
Int DaySeconds(const Game& game) {
  const auto& season = game.World.Season;
  return (season.End - season.Start) / SeasonDays;
}

// Double round robin by the circle method: the first guild stays fixed while the others rotate.
void ScheduleDivision(Game& game, Int division, std::vector<Int> guilds) {
  if (guilds.size() < 2) return;
  if (guilds.size() % 2) guilds.push_back(0);
  std::size_t pairs = guilds.size() / 2;
  for (Int day = 1; day <= SeasonDays; ++day) {
    for (std::size_t at = 0; at < pairs; ++at) {
      Int home = guilds[at], away = guilds[guilds.size() - 1 - at];
      if (home == 0 || away == 0) continue;
      if (day % 2 == 0) std::swap(home, away);
      game.World.Season.Fixtures.push_back({.Battle = game.NewId(),
                                            .Guild1 = home,
                                            .Guild2 = away,
                                            .Division = division,
                                            .Day = day,
                                            .Start = game.World.Season.Start + (day - 1) * DaySeconds(game)});
    }
    std::rotate(guilds.begin() + 1, guilds.end() - 1, guilds.end());
  }
}

void RecordResult(Fixture& fixture, const Battle& battle) {
  fixture.Points1 = battle.Points1;
  fixture.Points2 = battle.Points2;
  fixture.Lines1 = std::ranges::count_if(battle.Results, [](Int result) { return result > 0; });
  fixture.Lines2 = std::ranges::count_if(battle.Results, [](Int result) { return result < 0; });
  fixture.Done = true;
}

// Generates a random result for a battle that took place while the server was not running.
void SimulateResult(Game& game, Fixture& fixture) {
  Battle battle;
  for (Int line = 0; line < LineCount; ++line) {
    Int points = LinePoints(line) * (game.Random.Chance(0.5) ? 1 : -1);
    battle.Results.push_back(points);
    (points > 0 ? battle.Points1 : battle.Points2) += std::abs(points);
  }
  RecordResult(fixture, battle);
}

void Promote(Game& game) {
  std::vector<std::pair<Int, Int>> moves;
  for (Int division = 1; division <= DivisionCount; ++division) {
    auto table = LeagueTable(game, division);
    for (std::size_t place = 0; place < table.size(); ++place) {
      if (division > 1 && place < PromotedCount) moves.emplace_back(table[place].Guild, division - 1);
      if (division < DivisionCount && place + PromotedCount >= table.size())
        moves.emplace_back(table[place].Guild, division + 1);
    }
  }
  for (auto [guild, division] : moves) game.World.Guilds[guild].Division = division;
}

// Bots collect season points and experience every day, also while the server does not run, so that the rankings move.
void GiveBotsPoints(Game& game, Int until) {
  const auto& season = game.World.Season;
  for (Int day = season.Day + 1; day <= until; ++day) {
    Random random(game.World.Seed + static_cast<std::uint64_t>(season.Number * SeasonDays + day), "points");
    for (auto& [id, player] : game.World.Players) {
      if (!player.IsBot()) continue;
      const Int rolls = RollsPerDay(game, player) * random.Between(50, 150) / 100;
      player.Pass.Points += 3 * rolls / 2;  // with the rewards of the battles
      player.Xp += rolls;
      if (player.Level == MaxLevel || player.Xp < LevelStart(player.Level + 1)) continue;
      ++player.Level;
      player.LevelSince = game.Now();
    }
  }
}

constexpr Int EnergyForBattle = 10;

void BeginDay(Game& game, Int day) {
  GiveBotsPoints(game, day);
  for (auto& [id, player] : game.World.Players) {
    if (player.IsBot() || player.Guild == 0) continue;
    player.SkirmishEnergy = EnergyForBattle;
    game.MarkChanged(id);
  }
  auto& season = game.World.Season;
  season.Day = day;
  // Keep the previous day's battles so that players can review them.
  std::erase_if(game.World.Battles, [&](const auto& entry) {
    return BattleEnd(entry.second) < season.Start + (day - 1) * DaySeconds(game) &&
           !IsInCurrentRound(game, entry.first);
  });
  // The next day's battles are announced. They begin anew on their day, with the fighters that the guilds have then.
  for (const auto& fixture : season.Fixtures)
    if (fixture.Day == day || fixture.Day == day + 1) BeginBattle(game, fixture, DaySeconds(game) / LineCount);
}

void PushNewDay(Game& game, Int id) {
  auto player = game.FindPlayer(id);
  auto guild = player ? game.FindGuild(player->Guild) : nullptr;
  Json message = {{"season", SeasonView(game)}};
  if (guild) {
    auto battles = BattlesOf(game, guild->Id);
    // Today's battle was announced with other fighters, which clients would keep.
    Json announced = Json::object();
    for (Int battle : battles)
      if (BattleOf(game, battle).Day == game.World.Season.Day) announced[std::to_string(battle)] = {{"del", 1}};
    game.Push(id, {{"battle_log", announced}});
    for (Int battle : battles) AddBattle(game, BattleOf(game, battle), true, message);
    message["guilds"][std::to_string(guild->Id)] = GuildWithMembers(game, *guild);  // bots have reached new levels
    AddLeague(game, *guild, message);
  }
  game.PushWithTime(id, std::move(message));
}

bool HasPlayers(const Game& game, Int guild) {
  return std::ranges::any_of(
      game.World.Players, [guild](const auto& entry) { return !entry.second.IsBot() && entry.second.Guild == guild; });
}

// Also finishes the battles of the days on which the server was not running. Players get the rewards of the last week.
void FinishDaysBefore(Game& game, Int day) {
  const Int firstRewarded = game.Now() - 7 * DaySeconds(game);
  for (auto& fixture : game.World.Season.Fixtures) {
    if (fixture.Day >= day || fixture.Done) continue;
    const bool isRewarded =
        fixture.Start >= firstRewarded && (HasPlayers(game, fixture.Guild1) || HasPlayers(game, fixture.Guild2));
    if (isRewarded && !game.World.Battles.contains(fixture.Battle)) {
      BeginBattle(game, fixture, DaySeconds(game) / LineCount);
    }
    auto battle = game.World.Battles.find(fixture.Battle);
    if (battle == game.World.Battles.end()) {
      SimulateResult(game, fixture);
      continue;
    }
    PlayBattle(game, battle->second, BattleEnd(battle->second));
    RecordResult(fixture, battle->second);
  }
}

}  // namespace

// The bundles transfer_window_banner and transfer_window_info.
constexpr Int TransferBannerFile = 4000, TransferInfoFile = 4001;

Json SeasonView(const Game& game) {
  const auto& season = game.World.Season;
  // Players may change guilds in the first week, after the season's first day, which has enough news of its own.
  const Int day = DaySeconds(game);
  const auto windowAfter = [day](Int start) {
    return Json{{"s", start + day}, {"e", start + 8 * day}, {"h", TransferBannerFile}, {"p", TransferInfoFile}};
  };
  const Json windows = {windowAfter(season.Start), windowAfter(season.End)};
  Json view = {{"no", season.Number},
               {"s_start", season.Start},
               {"s_end", season.End},
               {"twindows", {{"enabled", true}, {"ranges", windows}}}};
  for (const auto& feature : Features())
    if (feature.AddToSeason) feature.AddToSeason(game, view);
  return view;
}

void BeginSeason(Game& game, Int number, Int start) {
  game.World.Season = {.Number = number,
                       .Start = start,
                       .End = start + SeasonDays * LineCount * game.Options.LineSeconds,
                       .CountsBattlesByGuild = true};
  for (Int division = 1; division <= DivisionCount; ++division) {
    std::vector<Int> guilds;
    for (const auto& [id, guild] : game.World.Guilds)
      if (guild.Division == division) guilds.push_back(id);
    ScheduleDivision(game, division, guilds);
  }
}

void MoveSeasonEnd(Game& game, Int end) {
  auto& season = game.World.Season;
  const Int earlier = season.End - end;
  season.Start -= earlier;
  season.End -= earlier;
  for (auto& fixture : season.Fixtures) fixture.Start -= earlier;
  for (auto& [id, battle] : game.World.Battles) {
    if (battle.IsTournament) continue;
    battle.Start -= earlier;
    battle.PlayedTo -= earlier;
  }
  // Nobody fights on days that are skipped.
  for (auto& fixture : season.Fixtures) {
    const bool isOver = fixture.Start + DaySeconds(game) <= game.Now();
    if (isOver && !fixture.Done && !game.World.Battles.contains(fixture.Battle)) SimulateResult(game, fixture);
  }
}

void PlaySeason(Game& game) {
  auto& season = game.World.Season;
  Int now = game.Now();
  // If the clock has been set back by days, the season moves with it. There would be no battle until it caught up.
  const Int dayLength = DaySeconds(game), ahead = season.Start + (season.Day - 1) * dayLength - now;
  if (season.Day > 0 && ahead >= dayLength) {
    MoveSeasonEnd(game, season.End - (ahead + dayLength - 1) / dayLength * dayLength);
    for (Int player : game.OnlinePlayers()) PushNewDay(game, player);
  }
  if (now >= season.End) {
    FinishDaysBefore(game, SeasonDays + 1);
    GiveBotsPoints(game, SeasonDays);
    FinishTournamentBefore(game, season.End);  // the server may have been off since then
    SendSeasonResults(game);
    Promote(game);
    const Int day = LineCount * game.Options.LineSeconds;
    const bool isLongOver = now >= season.End + SeasonDays * day;
    BeginSeason(game, season.Number + 1, isLongOver ? now / day * day : season.End);
  }
  Int today = (now - season.Start) / DaySeconds(game) + 1;
  if (today > season.Day) {  // no day is played again if the clock is set back
    FinishDaysBefore(game, today);
    BeginDay(game, today);
    for (Int player : game.OnlinePlayers()) PushNewDay(game, player);
  }
  for (auto& [id, battle] : game.World.Battles) PlayBattle(game, battle, now);
}

std::vector<Standing> LeagueTable(const Game& game, Int division) {
  std::map<Int, Standing> standings;
  for (const auto& fixture : game.World.Season.Fixtures) {
    if (fixture.Division != division) continue;
    for (bool first : {true, false}) {
      Int guild = first ? fixture.Guild1 : fixture.Guild2;
      auto& standing = standings[guild];
      standing.Guild = guild;
      if (!fixture.Done) continue;
      standing.Lines += first ? fixture.Lines1 : fixture.Lines2;
      standing.Battles += first ? fixture.Points1 > fixture.Points2 : fixture.Points2 > fixture.Points1;
      ++standing.Done;
    }
  }
  std::vector<Standing> table;
  for (const auto& [guild, standing] : standings) table.push_back(standing);
  const bool areLinesDecisive = game.StaticData.Setting("season_rank_by_towers", false) == Json(true);
  std::ranges::stable_sort(table, std::greater(), [areLinesDecisive](const Standing& one) {
    return areLinesDecisive ? std::pair(one.Lines, one.Battles) : std::pair(one.Battles, one.Lines);
  });
  return table;
}

}  // namespace Server
