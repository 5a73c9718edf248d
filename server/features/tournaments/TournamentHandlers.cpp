#include <algorithm>

#include "server/features/battle/Battles.h"
#include "server/features/events/Events.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"

// Tournaments: three rounds in groups of four, then a knockout stage for the best sixteen guilds.

namespace Server {

namespace {

constexpr const char* TournamentGroup = "static_tournaments";
constexpr Int TournamentRounds = 7, GroupRounds = 3;
constexpr std::size_t GuildsPerGroup = 4, QualifiedCount = 16;

enum class MatchType { Normal, FirstPlace, ThirdPlace };
NLOHMANN_JSON_SERIALIZE_ENUM(MatchType, {{MatchType::Normal, "Normal"},
                                         {MatchType::FirstPlace, "FirstPlace"},
                                         {MatchType::ThirdPlace, "ThirdPlace"}})

struct Match {
  Int Battle = 0, Round = 0, Guild1 = 0, Guild2 = 0;
  Int Group = 0;  // 0 in the knockout stage
  MatchType Type = MatchType::Normal;
  Int Points1 = 0, Points2 = 0;

  SAVED_FIELDS(Match, Battle, Round, Guild1, Guild2, Group, Type, Points1, Points2)
};

struct TournamentState {
  EventRun Run;
  Int Round = 0;  // 0 until the first round begins
  std::vector<Match> Matches;

  Int RoundSeconds() const { return (Run.End - Run.Start) / TournamentRounds; }
  Int RoundStart(Int round) const { return Run.Start + (round - 1) * RoundSeconds(); }

  SAVED_FIELDS(TournamentState, Run, Round, Matches)
};

Json CalendarView(const TournamentState& tournament) {
  Json calendar = Json::array();
  for (const auto& match : tournament.Matches) {
    bool inGroups = match.Round <= GroupRounds;
    calendar.push_back({{"s", inGroups ? 0 : match.Round - GroupRounds},
                        {"r", inGroups ? match.Round : 1},
                        {"t", match.Type},
                        {"b", match.Battle},
                        {"g1", match.Guild1},
                        {"g2", match.Guild2},
                        {"r1", match.Points1},
                        {"r2", match.Points2},
                        {"ts", tournament.RoundStart(match.Round)},
                        {"endTs", tournament.RoundStart(match.Round + 1)},
                        {"gno", match.Group}});
  }
  return calendar;
}

void AddMatch(Game& game, TournamentState& tournament, Int round, Int guild1, Int guild2, Int group, MatchType type) {
  tournament.Matches.push_back({game.NewId(), round, guild1, guild2, group, type});
}

struct GroupRow {
  Int Guild = 0, Group = 0, Points = 0, Scored = 0, Against = 0, Matches = 0;
  auto Rank() const { return std::tuple(Points, Scored - Against, Scored); }
};

std::vector<GroupRow> GroupTable(const TournamentState& tournament) {
  std::map<Int, GroupRow> rows;
  for (const auto& match : tournament.Matches) {
    if (match.Round > GroupRounds) continue;
    for (auto [guild, scored, against] : {std::tuple(match.Guild1, match.Points1, match.Points2),
                                          std::tuple(match.Guild2, match.Points2, match.Points1)}) {
      GroupRow& row = rows[guild];
      row.Guild = guild;
      row.Group = match.Group;
      if (match.Round >= tournament.Round) continue;  // not finished yet
      row.Scored += scored;
      row.Against += against;
      row.Points += scored > against ? 3 : scored == against ? 1 : 0;
      ++row.Matches;
    }
  }
  std::vector<GroupRow> table;
  for (const auto& [guild, row] : rows) table.push_back(row);
  std::ranges::stable_sort(table, std::greater(), &GroupRow::Rank);
  return table;
}

// The group winners, followed by the best of the remaining guilds.
std::vector<Int> QualifiedGuilds(const TournamentState& tournament) {
  std::vector<Int> first, others;
  std::set<Int> groups;
  for (const auto& row : GroupTable(tournament))
    (groups.insert(row.Group).second ? first : others).push_back(row.Guild);
  first.insert(first.end(), others.begin(), others.end());
  first.resize(std::min(first.size(), QualifiedCount));
  return first;
}

// A draw goes to the first guild, which is the higher seed.
std::pair<Int, Int> WinnerAndLoser(const Match& match) {
  return match.Points2 > match.Points1 ? std::pair<Int, Int>(match.Guild2, match.Guild1)
                                       : std::pair<Int, Int>(match.Guild1, match.Guild2);
}

void BeginRound(Game& game, TournamentState& tournament, Int round) {
  if (round <= GroupRounds) return;  // group matches are scheduled when the tournament begins
  std::vector<Int> winners, losers;
  if (round == GroupRounds + 1) {
    winners = QualifiedGuilds(tournament);
  } else {
    for (const auto& match : tournament.Matches) {
      if (match.Round != round - 1) continue;
      auto [winner, loser] = WinnerAndLoser(match);
      winners.push_back(winner);
      losers.push_back(loser);
    }
  }
  bool last = round == TournamentRounds;
  for (std::size_t at = 0; at < winners.size() / 2; ++at)
    AddMatch(game, tournament, round, winners[at], winners[winners.size() - 1 - at], 0,
             last ? MatchType::FirstPlace : MatchType::Normal);
  if (last && losers.size() == 2) AddMatch(game, tournament, round, losers[0], losers[1], 0, MatchType::ThirdPlace);
}

void BeginMatches(Game& game, const TournamentState& tournament, Int round) {
  for (const auto& match : tournament.Matches) {
    if (match.Round != round) continue;
    Fixture fixture{.Battle = match.Battle,
                    .Guild1 = match.Guild1,
                    .Guild2 = match.Guild2,
                    .Day = round,
                    .Start = tournament.RoundStart(round)};
    BeginBattle(game, fixture, tournament.RoundSeconds() / LineCount).IsTournament = true;
  }
}

void ReadScores(Game& game, Match& match) {
  auto battle = game.World.Battles.find(match.Battle);
  if (battle == game.World.Battles.end()) return;
  match.Points1 = battle->second.Points1;
  match.Points2 = battle->second.Points2;
}

// Matches that were never started, because the server was not running, get a random result.
void EndRound(Game& game, TournamentState& tournament, Int round) {
  for (auto& match : tournament.Matches) {
    if (match.Round != round) continue;
    if (auto battle = game.World.Battles.find(match.Battle); battle != game.World.Battles.end()) {
      PlayBattle(game, battle->second, BattleEnd(battle->second));
      ReadScores(game, match);
    } else {
      match.Points1 = game.Random.Between(4, 20);
      match.Points2 = 24 - match.Points1;
    }
  }
}

void SendTournamentRewards(Game& game, const TournamentState& tournament) {
  std::vector<Int> places(4);
  for (const auto& match : tournament.Matches) {
    if (match.Round != TournamentRounds) continue;
    auto [winner, loser] = WinnerAndLoser(match);
    std::size_t best = match.Type == MatchType::FirstPlace ? 0 : 2;
    places[best] = winner;
    places[best + 1] = loser;
  }
  const auto& tournaments = game.Statics.Entries(TournamentGroup);
  auto entry = tournaments.find(std::to_string(tournament.Run.Id));
  if (entry == tournaments.end()) return;
  for (const auto& [key, row] : game.Statics.Entries("static_tournamentrewards")) {
    auto place = row.value("no", Int{0});
    if (row.value("m", "") != entry->second.value("m", "") || place < 1 || place > 4) continue;
    auto guild = game.FindGuild(places[static_cast<std::size_t>(place - 1)]);
    for (Int member : guild ? guild->Members : std::vector<Int>()) {
      Json gift = GiftFrom(row["reward"]);
      gift.update({{"layout", "TournamentFinished"},
                   {"place_no", place},
                   {"tournament_id", tournament.Run.Id},
                   {"guild_id", guild->Id}});
      SendGift(game, game.PlayerOf(member), std::move(gift), 14);
    }
  }
}

void BeginTournament(Game& game, TournamentState& tournament, const EventRun& run) {
  tournament = {.Run = run};
  std::vector<Int> guilds;
  for (const auto& [id, guild] : game.World.Guilds) guilds.push_back(id);
  Random(game.World.Seed + static_cast<std::uint64_t>(tournament.Run.Start), "draw").Shuffle(guilds);
  constexpr std::size_t Pairs[GroupRounds][GuildsPerGroup] = {{0, 1, 2, 3}, {0, 2, 3, 1}, {0, 3, 1, 2}};
  for (std::size_t first = 0; first + GuildsPerGroup <= guilds.size(); first += GuildsPerGroup)
    for (Int round = 1; round <= GroupRounds; ++round) {
      const auto& pairs = Pairs[round - 1];
      Int group = static_cast<Int>(first / GuildsPerGroup) + 1;
      AddMatch(game, tournament, round, guilds[first + pairs[0]], guilds[first + pairs[1]], group, MatchType::Normal);
      AddMatch(game, tournament, round, guilds[first + pairs[2]], guilds[first + pairs[3]], group, MatchType::Normal);
    }
}

// Finishes all rounds before `round` and schedules each following one.
void PlayTo(Game& game, TournamentState& tournament, Int round) {
  for (Int done = tournament.Round; done < round; ++done) {
    if (done > 0) EndRound(game, tournament, done);
    tournament.Round = done + 1;
    if (done + 1 <= TournamentRounds) BeginRound(game, tournament, done + 1);
  }
}

// Advances the tournament to the current time and returns it, or null if there is none.
TournamentState* RunningTournament(Game& game) {
  EventRun run = RunningEvent(game, TournamentGroup, 7, LineCount * game.Options.LineSeconds);
  if (run.Id == 0) return nullptr;
  auto& tournament = game.World.State<TournamentState>();
  if (tournament.Run.Start != run.Start) {
    if (tournament.Run.Id != 0) {
      PlayTo(game, tournament, TournamentRounds + 1);
      SendTournamentRewards(game, tournament);
    }
    BeginTournament(game, tournament, run);
  }
  Int round = std::min(TournamentRounds, (game.Now() - tournament.Run.Start) / tournament.RoundSeconds() + 1);
  if (round > tournament.Round) {  // never restart a round, even if the clock was set back
    PlayTo(game, tournament, round);
    BeginMatches(game, tournament, round);
  }
  return &tournament;
}

void TickTournament(Game& game) {
  RunningTournament(game);
}

void AddTournament(Game& game, TournamentState& tournament, Json& answer) {
  std::string id = std::to_string(tournament.Run.Id);
  for (auto& match : tournament.Matches)
    if (match.Round == tournament.Round) ReadScores(game, match);
  answer["tournament_map"][id] = CalendarView(tournament);
  Json& table = answer["tournament_league_table"][id] = Json::array();
  for (const auto& row : GroupTable(tournament)) {
    table.push_back({{"id", row.Guild},
                     {"points", row.Points},
                     {"goals_scored", row.Scored},
                     {"goals_against", row.Against},
                     {"matches", row.Matches}});
    AddGuildCard(game, row.Guild, answer);
  }
}

void GetTournaments(Call& call) {
  if (auto tournament = RunningTournament(call.Game)) AddTournament(call.Game, *tournament, call.Answer);
}

void AddTournamentAtLogin(Call& call) {
  auto tournament = RunningTournament(call.Game);
  if (!tournament) return;
  call.Answer["tournaments"] = {{{"id", tournament->Run.Id},
                                 {"startts", tournament->Run.Start},
                                 {"endts", tournament->Run.End},
                                 {"endtsprev", tournament->Run.End},
                                 {"endtslp", tournament->Run.Start + GroupRounds * tournament->RoundSeconds()},
                                 {"name", ""},
                                 {"host", "PL"}}};
  for (const auto& match : tournament->Matches)
    if (match.Round == tournament->Round && (match.Guild1 == call.Me.Guild || match.Guild2 == call.Me.Guild)) {
      call.Answer["tournament_map"][std::to_string(tournament->Run.Id)] = CalendarView(*tournament);
      AddAnyBattle(call.Game, match.Battle, true, call.Answer);
    }
}

const FeatureRegistration TournamentsFeature({.Name = "tournaments",
                                              .Tasks = {{"tournament/getlist", GetTournaments}},
                                              .OnLogin = AddTournamentAtLogin,
                                              .OnTick = TickTournament});

}  // namespace

}  // namespace Server
