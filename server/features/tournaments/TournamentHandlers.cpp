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

// The calendar has one entry per battle.
struct Cup {
  EventRun Run;
  Json& Notes;

  Int RoundSeconds() const { return (Run.End - Run.Start) / TournamentRounds; }
  Json& Calendar() const { return Notes["calendar"]; }
};

void AddMatch(Game& game, const Cup& cup, Int round, Int guild1, Int guild2, Int group, const char* type) {
  Int start = cup.Run.Start + (round - 1) * cup.RoundSeconds();
  bool inGroups = round <= GroupRounds;
  cup.Calendar().push_back({{"s", inGroups ? 0 : round - GroupRounds},
                            {"r", inGroups ? round : 1},
                            {"t", type},
                            {"b", game.NewId()},
                            {"g1", guild1},
                            {"g2", guild2},
                            {"r1", 0},
                            {"r2", 0},
                            {"ts", start},
                            {"endTs", start + cup.RoundSeconds()},
                            {"gno", group},
                            {"round", round}});
}

struct GroupRow {
  Int Guild = 0, Group = 0, Points = 0, Scored = 0, Against = 0, Matches = 0;
  auto Rank() const { return std::tuple(Points, Scored - Against, Scored); }
};

std::vector<GroupRow> GroupTable(const Cup& cup) {
  std::map<Int, GroupRow> rows;
  for (const auto& match : cup.Calendar()) {
    if (match["s"] != 0) continue;
    for (auto [own, other, mine, theirs] : {std::tuple("g1", "g2", "r1", "r2"), std::tuple("g2", "g1", "r2", "r1")}) {
      GroupRow& row = rows[match[own]];
      row.Guild = match[own];
      row.Group = match["gno"];
      if (match["round"] >= cup.Notes["round"]) continue;  // not finished yet
      Int scored = match[mine], against = match[theirs];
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
std::vector<Int> QualifiedGuilds(const Cup& cup) {
  std::vector<Int> first, others;
  std::set<Int> groups;
  for (const auto& row : GroupTable(cup)) (groups.insert(row.Group).second ? first : others).push_back(row.Guild);
  first.insert(first.end(), others.begin(), others.end());
  first.resize(std::min(first.size(), QualifiedCount));
  return first;
}

// A draw goes to the first guild, which is the higher seed.
std::pair<Int, Int> WinnerAndLoser(const Json& match) {
  return match["r2"] > match["r1"] ? std::pair<Int, Int>(match["g2"], match["g1"])
                                   : std::pair<Int, Int>(match["g1"], match["g2"]);
}

void BeginRound(Game& game, const Cup& cup, Int round) {
  if (round <= GroupRounds) return;  // group matches are scheduled when the tournament begins
  std::vector<Int> winners, losers;
  if (round == GroupRounds + 1) {
    winners = QualifiedGuilds(cup);
  } else {
    for (const auto& match : cup.Calendar()) {
      if (match["round"] != round - 1) continue;
      auto [winner, loser] = WinnerAndLoser(match);
      winners.push_back(winner);
      losers.push_back(loser);
    }
  }
  bool last = round == TournamentRounds;
  for (std::size_t at = 0; at < winners.size() / 2; ++at)
    AddMatch(game, cup, round, winners[at], winners[winners.size() - 1 - at], 0, last ? "FirstPlace" : "Normal");
  if (last && losers.size() == 2) AddMatch(game, cup, round, losers[0], losers[1], 0, "ThirdPlace");
}

void BeginMatches(Game& game, const Cup& cup, Int round) {
  for (const auto& match : cup.Calendar()) {
    if (match["round"] != round) continue;
    Fixture fixture{
        .Battle = match["b"], .Guild1 = match["g1"], .Guild2 = match["g2"], .Day = round, .Start = match["ts"]};
    BeginBattle(game, fixture, cup.RoundSeconds() / LineCount).IsTournament = true;
  }
}

void ReadScores(Game& game, Json& match) {
  auto battle = game.World.Battles.find(match["b"]);
  if (battle == game.World.Battles.end()) return;
  match["r1"] = battle->second.Points1;
  match["r2"] = battle->second.Points2;
}

// Matches that were never started, because the server was not running, get a random result.
void EndRound(Game& game, const Cup& cup, Int round) {
  for (auto& match : cup.Calendar()) {
    if (match["round"] != round) continue;
    if (auto battle = game.World.Battles.find(match["b"]); battle != game.World.Battles.end()) {
      PlayBattle(game, battle->second, BattleEnd(battle->second));
      ReadScores(game, match);
    } else {
      match["r1"] = game.Random.Between(4, 20);
      match["r2"] = 24 - match["r1"].get<Int>();
    }
  }
}

void GiveRewards(Game& game, const Cup& cup) {
  std::vector<Int> places(4);
  for (const auto& match : cup.Calendar()) {
    if (match["round"] != TournamentRounds) continue;
    auto [winner, loser] = WinnerAndLoser(match);
    std::size_t best = match["t"] == "FirstPlace" ? 0 : 2;
    places[best] = winner;
    places[best + 1] = loser;
  }
  const auto& cups = game.Statics.Entries(TournamentGroup);
  auto entry = cups.find(std::to_string(cup.Run.Id));
  if (entry == cups.end()) return;
  for (const auto& [key, row] : game.Statics.Entries("static_tournamentrewards")) {
    auto place = row.value("no", Int{0});
    if (row.value("m", "") != entry->second.value("m", "") || place < 1 || place > 4) continue;
    auto guild = game.FindGuild(places[static_cast<std::size_t>(place - 1)]);
    for (Int member : guild ? guild->Members : std::vector<Int>()) {
      Json gift = GiftFrom(row["reward"]);
      gift.update({{"layout", "TournamentFinished"},
                   {"place_no", place},
                   {"tournament_id", cup.Run.Id},
                   {"guild_id", guild->Id}});
      SendGift(game, game.PlayerOf(member), std::move(gift), 14);
    }
  }
}

void BeginCup(Game& game, const Cup& cup) {
  cup.Notes = {
      {"id", cup.Run.Id}, {"start", cup.Run.Start}, {"end", cup.Run.End}, {"round", 0}, {"calendar", Json::array()}};
  std::vector<Int> guilds;
  for (const auto& [id, guild] : game.World.Guilds) guilds.push_back(id);
  Random(game.World.Seed + static_cast<std::uint64_t>(cup.Run.Start), "draw").Shuffle(guilds);
  constexpr std::size_t Pairs[GroupRounds][GuildsPerGroup] = {{0, 1, 2, 3}, {0, 2, 3, 1}, {0, 3, 1, 2}};
  for (std::size_t first = 0; first + GuildsPerGroup <= guilds.size(); first += GuildsPerGroup)
    for (Int round = 1; round <= GroupRounds; ++round) {
      const auto& pairs = Pairs[round - 1];
      Int group = static_cast<Int>(first / GuildsPerGroup) + 1;
      AddMatch(game, cup, round, guilds[first + pairs[0]], guilds[first + pairs[1]], group, "Normal");
      AddMatch(game, cup, round, guilds[first + pairs[2]], guilds[first + pairs[3]], group, "Normal");
    }
}

// Finishes all rounds before `round` and schedules each following one.
void PlayTo(Game& game, const Cup& cup, Int round) {
  for (Int done = cup.Notes["round"]; done < round; ++done) {
    if (done > 0) EndRound(game, cup, done);
    cup.Notes["round"] = done + 1;
    if (done + 1 <= TournamentRounds) BeginRound(game, cup, done + 1);
  }
}

std::optional<Cup> RunningCup(Game& game) {
  EventRun run = RunningEvent(game, TournamentGroup, 7, LineCount * game.Options.LineSeconds);
  if (run.Id == 0) return {};
  return Cup{run, game.Notes("tournament")};
}

void TickTournament(Game& game) {
  auto cup = RunningCup(game);
  if (!cup) return;
  if (cup->Notes.is_null() || cup->Notes["start"] != cup->Run.Start) {
    if (!cup->Notes.is_null()) {
      Cup last{{cup->Notes["id"], cup->Notes["start"], cup->Notes["end"]}, cup->Notes};
      PlayTo(game, last, TournamentRounds + 1);
      GiveRewards(game, last);
    }
    BeginCup(game, *cup);
  }
  Int round = std::min(TournamentRounds, (game.Now() - cup->Run.Start) / cup->RoundSeconds() + 1);
  if (cup->Notes["round"] >= round) return;  // do not restart a round if the clock was set back
  PlayTo(game, *cup, round);
  BeginMatches(game, *cup, round);
}

void AddCup(Game& game, const Cup& cup, Json& answer) {
  std::string id = std::to_string(cup.Run.Id);
  for (auto& match : cup.Calendar())
    if (match["round"] == cup.Notes["round"]) ReadScores(game, match);
  answer["tournament_map"][id] = cup.Calendar();
  Json& table = answer["tournament_league_table"][id] = Json::array();
  for (const auto& row : GroupTable(cup)) {
    table.push_back({{"id", row.Guild},
                     {"points", row.Points},
                     {"goals_scored", row.Scored},
                     {"goals_against", row.Against},
                     {"matches", row.Matches}});
    AddGuildCard(game, row.Guild, answer);
  }
}

void GetTournaments(Call& call) {
  TickTournament(call.Game);  // a tournament may have begun since the last tick
  if (auto cup = RunningCup(call.Game)) AddCup(call.Game, *cup, call.Answer);
}

void AddTournamentAtLogin(Call& call) {
  TickTournament(call.Game);  // a tournament may have begun since the last tick
  auto cup = RunningCup(call.Game);
  if (!cup) return;
  call.Answer["tournaments"] = {{{"id", cup->Run.Id},
                                 {"startts", cup->Run.Start},
                                 {"endts", cup->Run.End},
                                 {"endtsprev", cup->Run.End},
                                 {"endtslp", cup->Run.Start + GroupRounds * cup->RoundSeconds()},
                                 {"name", ""},
                                 {"host", "PL"}}};
  for (const auto& match : cup->Calendar())
    if (match["round"] == cup->Notes["round"] && (match["g1"] == call.Me.Guild || match["g2"] == call.Me.Guild)) {
      call.Answer["tournament_map"][std::to_string(cup->Run.Id)] = cup->Calendar();
      AddAnyBattle(call.Game, match["b"], true, call.Answer);
    }
}

const FeatureRegistration TournamentsFeature({.Name = "tournaments",
                                              .Tasks = {{"tournament/getlist", GetTournaments}},
                                              .OnLogin = AddTournamentAtLogin,
                                              .OnTick = TickTournament});

}  // namespace

}  // namespace Server
