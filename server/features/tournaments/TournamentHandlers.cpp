#include <algorithm>

#include "server/base/Text.h"
#include "server/features/battle/Battles.h"
#include "server/features/chat/Chats.h"
#include "server/features/events/Events.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/tournaments/Tournaments.h"

// Tournaments: three rounds in groups of four, and then play-offs between the best guilds. The configuration decides on
// the number of play-offs, and whether there are groups before them. In a continental tournament each guild plays for a
// country.

namespace Server {

namespace {

constexpr const char* TournamentGroup = "static_tournaments";
constexpr Int RoundsInGroups = 3;
constexpr std::size_t GuildsPerGroup = 4;
constexpr Int EnergyForMatch = 10, EnergyForWatching = 3;
constexpr const char* ContinentalMode = "Continental";
// The countries that play for each continent, the best known first: at least one for each guild. Each has a flag.
constexpr std::string_view Continents[] = {
    "PL,DE,FR,ES,IT,GB,PT,NL,BE,CH,AT,CZ,SK,HU,RO,BG,GR,TR,UA,SE,NO,FI,DK,IE,IS,EE,LV,LT,HR,RS,SI,BA,ME,MK,CY,MT,"
    "LU,GE,MD,KZ,IL,BY,AM,AZ,AD,FO,MC,SM",
    "US,CA,MX,BR,AR,CL,CO,PE,UY,EC,VE,PY,BO,CR,PA,JM,HN,SV,GT,CU,DO,HT,TT,NI,PR,SR,GY,BS,BB,BZ,CW,AW,BM,LC,VC,GD,"
    "AG,DM,KN,MQ,KY,GL,BQ,SX,TC,VG,AI,MS",
    "NG,EG,MA,SN,CM,GH,CI,DZ,TN,ZA,ML,BF,CD,KE,ET,TZ,UG,ZM,AO,CV,GN,GA,MG,MZ,NA,ZW,CG,TG,BJ,RW,LY,SD,MR,GM,SL,LR,"
    "GQ,MU,MW,BW,NE,TD,BI,KM,SC,SO,GW,CF,LS,SZ,ER,DJ,SS,ST",
    "JP,CN,KR,IN,ID,TH,VN,PH,MY,TW,SA,AU,NZ,IR,IQ,QA,AE,UZ,JO,OM,BH,KW,SY,LB,PS,SG,HK,PK,BD,LK,NP,MN,KG,TJ,TM,KH,"
    "LA,MM,KP,YE,MV,BT,BN,TL,FJ,PG,SB,VU,WS,TO"};  // with Oceania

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
  Int GroupRounds = RoundsInGroups, PlayOffs = 4;
  Int FirstPlayOff = 1;  // the number of its stage
  Int Round = 0;         // 0 until the first round begins; after the last one, the results are shown until Run.End
  Int AnnouncedRound = -1;
  std::vector<Match> Matches;
  std::map<Int, std::string> Countries;   // by guild; empty unless the tournament is continental
  std::set<Int> Settled;                  // guilds whose country a real player has decided
  std::map<Int, std::set<Int>> Fighters;  // by guild: the real players who have rolled for it
  Int Ahead = 0;                          // the seconds by which a developer has moved the rounds forward

  // Clients announce the play-offs two days apart before they are drawn. Groups and results share the rest of the time.
  Int RoundStart(Int round) const {
    const Int length = Run.End - Run.Start;
    const Int playOff = std::min(2 * SecondsPerDay, length * 2 / (2 * PlayOffs + 3)),
              groupRound = (length - PlayOffs * playOff) / (GroupRounds + 1);
    return Run.Start + std::min(round - 1, GroupRounds) * groupRound +
           std::max<Int>(0, round - 1 - GroupRounds) * playOff - Ahead;
  }
  Int RoundSeconds(Int round) const { return RoundStart(round + 1) - RoundStart(round); }
  Int Rounds() const { return GroupRounds + PlayOffs; }
  // 0 is the group phase.
  Int StageOf(Int round) const { return round <= GroupRounds ? 0 : FirstPlayOff + round - GroupRounds - 1; }

  SAVED_FIELDS(TournamentState, Run, GroupRounds, PlayOffs, FirstPlayOff, Round, AnnouncedRound, Matches, Countries,
               Settled, Fighters, Ahead)
};

// Stored with the guild.
struct GuildCup {
  Int Trophy = 0, Place = 0, Season = 0;

  SAVED_FIELDS(GuildCup, Trophy, Place, Season)
};
struct GuildCupsState {
  std::vector<GuildCup> Won;

  SAVED_FIELDS(GuildCupsState, Won)
};

struct PastTournament {
  Int Id = 0, Place = 0, Guild = 0, Season = 0;

  SAVED_FIELDS(PastTournament, Id, Place, Guild, Season)
};

struct TournamentPlayerState {
  Int Energy = 0;  // waits to be collected in the player's match
  Int NextWatchingReward = 0;
  std::vector<PastTournament> Past;
  // Only in worlds of earlier versions: the start of the last tournament that the player took part in.
  Int PlayedIn = 0;

  SAVED_FIELDS(TournamentPlayerState, Energy, NextWatchingReward, Past, PlayedIn)
};

std::string ModeOf(const Game& game, Int tournament) {
  const auto& tournaments = game.StaticData.Entries(TournamentGroup);
  auto entry = tournaments.find(std::to_string(tournament));
  return entry == tournaments.end() ? "" : entry->second.value("m", "");
}

void AddCountry(Game& game, const TournamentState& tournament, Int guildId, const std::string& team, Json& match) {
  auto country = tournament.Countries.find(guildId);
  auto guild = game.FindGuild(guildId);
  if (country == tournament.Countries.end() || !guild) return;
  match["cc" + team] = country->second;
  match["tk" + team] = ChatOfCountry(country->second);
  match["f" + team] = guild->Members;
}

// The guild's own group comes first.
Json CalendarView(Game& game, const TournamentState& tournament, Int guild) {
  Int group = 0;
  for (const auto& match : tournament.Matches)
    if (match.Guild1 == guild || match.Guild2 == guild) group = std::max(group, match.Group);
  std::vector<Match> matches = tournament.Matches;
  std::ranges::stable_partition(matches, [&](const Match& match) { return match.Group == group; });
  Json calendar = Json::array();
  for (const auto& match : matches) {
    bool inGroups = match.Round <= tournament.GroupRounds;
    calendar.push_back({{"s", tournament.StageOf(match.Round)},
                        {"r", inGroups ? match.Round - 1 : 0},
                        {"t", match.Type},
                        {"b", game.World.Battles.contains(match.Battle) ? match.Battle : 0},
                        {"g1", match.Guild1},
                        {"g2", match.Guild2},
                        {"r1", match.Points1},
                        {"r2", match.Points2},
                        {"ts", tournament.RoundStart(match.Round)},
                        {"endTs", tournament.RoundStart(match.Round + 1)},
                        {"gno", match.Group}});
    AddCountry(game, tournament, match.Guild1, "1", calendar.back());
    AddCountry(game, tournament, match.Guild2, "2", calendar.back());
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

bool IsOver(const Game& game, const TournamentState& tournament, const Match& match) {
  if (match.Round != tournament.Round) return match.Round < tournament.Round;
  const auto battle = game.World.Battles.find(match.Battle);
  return battle != game.World.Battles.end() && battle->second.Results.size() == battle->second.Lines.size();
}

// In the order in which the guilds qualify: the winners of the groups, then the best of the others.
std::vector<GroupRow> GroupTable(const Game& game, const TournamentState& tournament) {
  std::map<Int, GroupRow> rows;
  for (const auto& match : tournament.Matches) {
    if (match.Round > tournament.GroupRounds) continue;
    for (auto [guild, scored, against] : {std::tuple(match.Guild1, match.Points1, match.Points2),
                                          std::tuple(match.Guild2, match.Points2, match.Points1)}) {
      GroupRow& row = rows[guild];
      row.Guild = guild;
      row.Group = match.Group;
      if (!IsOver(game, tournament, match)) continue;
      row.Scored += scored;
      row.Against += against;
      row.Points += scored > against ? 3 : scored == against ? 1 : 0;
      ++row.Matches;
    }
  }
  std::vector<GroupRow> table;
  for (const auto& [guild, row] : rows) table.push_back(row);
  std::ranges::stable_sort(table, std::greater(), &GroupRow::Rank);
  std::set<Int> groups;
  std::ranges::stable_partition(table, [&](const GroupRow& row) { return groups.insert(row.Group).second; });
  return table;
}

std::vector<Int> GuildsByRank(const Game& game, const TournamentState& tournament) {
  std::vector<Int> guilds;
  for (const auto& row : GroupTable(game, tournament)) guilds.push_back(row.Guild);
  return guilds;
}

// A draw goes to the first guild, which is the higher seed.
std::pair<Int, Int> WinnerAndLoser(const Match& match) {
  return match.Points2 > match.Points1 ? std::pair<Int, Int>(match.Guild2, match.Guild1)
                                       : std::pair<Int, Int>(match.Guild1, match.Guild2);
}

// Remembers who has rolled for the guilds of a match. They share the results, even if they have changed guild since.
void AddFighters(const Game& game, TournamentState& tournament, const Battle& battle) {
  for (const auto& line : battle.Lines)
    for (const Fighter& fighter : line)
      if (fighter.HasRolled && !game.World.Players.at(fighter.Player).IsBot())
        tournament.Fighters[fighter.Side == 1 ? battle.Guild1 : battle.Guild2].insert(fighter.Player);
}

// The members who took part in this tournament before the world was updated from a version that noted no fighters.
std::set<Int> EarlierFighters(Game& game, const TournamentState& tournament, Int guildId) {
  std::set<Int> players;
  const Guild* guild = game.FindGuild(guildId);
  for (Int id : guild ? guild->Members : std::vector<Int>())
    if (std::as_const(game.PlayerOf(id)).State<TournamentPlayerState>().PlayedIn == tournament.Run.Start)
      players.insert(id);
  return players;
}

// Returns the players who share the guild's result, and adds them to `rewarded`. Those who are in it already have
// shared a better one, of another guild for which they have rolled.
std::vector<Player*> TakeFighters(Game& game, const TournamentState& tournament, Int guild, std::set<Int>& rewarded) {
  std::set<Int> fighters = EarlierFighters(game, tournament, guild);
  if (const auto noted = tournament.Fighters.find(guild); noted != tournament.Fighters.end())
    fighters.insert(noted->second.begin(), noted->second.end());
  std::vector<Player*> players;
  for (Int id : fighters)
    if (Player* player = game.FindPlayer(id); player && rewarded.insert(id).second) players.push_back(player);
  return players;
}

void SendTournamentGift(Game& game, const TournamentState& tournament, Player& player, Int guild, Json gift) {
  gift["tournament_id"] = tournament.Run.Id;
  gift["guild_id"] = guild;
  if (auto country = tournament.Countries.find(guild); country != tournament.Countries.end())
    gift["cc"] = country->second;
  SendGift(game, player, std::move(gift));
}

// Tells the players of a guild whether it goes on to the next stage.
void SendStageResult(Game& game, const TournamentState& tournament, Int guild, Int stage, bool isPromoted,
                     std::set<Int>& rewarded) {
  for (Player* player : TakeFighters(game, tournament, guild, rewarded)) {
    Json gift = GiftFrom(isPromoted ? Json{{"gems", 10 * (stage + 1)}} : Json{{"en", 10}});
    gift.update({{"layout", "TournamentPromotion"}, {"win", isPromoted ? 1 : 0}, {"tournament_stage", stage}});
    SendTournamentGift(game, tournament, *player, guild, std::move(gift));
  }
}

void BeginRound(Game& game, TournamentState& tournament, Int round) {
  if (round <= std::max<Int>(1, tournament.GroupRounds)) return;  // scheduled when the tournament begins
  std::vector<Int> winners, losers;
  if (round == tournament.GroupRounds + 1) {
    winners = GuildsByRank(game, tournament);
    const auto firstOut = winners.begin() + std::min(std::ssize(winners), std::ptrdiff_t{1} << tournament.PlayOffs);
    losers.assign(firstOut, winners.end());
    winners.erase(firstOut, winners.end());
  } else {
    for (const auto& match : tournament.Matches) {
      if (match.Round != round - 1) continue;
      auto [winner, loser] = WinnerAndLoser(match);
      winners.push_back(winner);
      losers.push_back(loser);
    }
  }
  std::set<Int> rewarded;
  for (Int guild : winners) SendStageResult(game, tournament, guild, tournament.StageOf(round - 1), true, rewarded);
  for (Int guild : losers) SendStageResult(game, tournament, guild, tournament.StageOf(round - 1), false, rewarded);
  bool last = round == tournament.Rounds();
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
    const bool hasOvertime = round > tournament.GroupRounds;
    Battle& battle = BeginBattle(game, fixture, tournament.RoundSeconds(round) / (LineCount + (hasOvertime ? 1 : 0)));
    battle.IsTournament = true;
    battle.Event = tournament.Run.Id;
    battle.HasOvertime = hasOvertime;
    for (Int id : {match.Guild1, match.Guild2})
      for (Int member : game.FindGuild(id) ? game.FindGuild(id)->Members : std::vector<Int>())
        if (auto player = game.FindPlayer(member); player && !player->IsBot())
          player->State<TournamentPlayerState>().Energy = EnergyForMatch;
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
      PlayBattle(game, battle->second, tournament.RoundStart(round + 1));
      ReadScores(game, match);
      AddFighters(game, tournament, battle->second);
    } else {
      constexpr Int AllPoints = 24;
      match.Points1 = game.Random.Between(4, 20);
      if (round > tournament.GroupRounds && 2 * match.Points1 == AllPoints) ++match.Points1;  // somebody has to win
      match.Points2 = AllPoints - match.Points1;
    }
  }
}

// The guilds in the order of their final places, as far as rewards are given: those of the last two matches, and the
// losers of the quarter-finals. Without play-offs the groups decide.
std::vector<Int> FinalPlaces(const Game& game, const TournamentState& tournament) {
  if (tournament.PlayOffs == 0) return GuildsByRank(game, tournament);
  std::vector<Int> places(4);
  std::vector<std::pair<Int, Int>> others;  // points and guild
  for (const auto& match : tournament.Matches) {
    auto [winner, loser] = WinnerAndLoser(match);
    if (match.Round == tournament.Rounds()) {
      std::size_t best = match.Type == MatchType::FirstPlace ? 0 : 2;
      places[best] = winner;
      places[best + 1] = loser;
    } else if (match.Round == tournament.Rounds() - 2 && match.Group == 0) {
      others.emplace_back(std::min(match.Points1, match.Points2), loser);
    }
  }
  std::ranges::stable_sort(others, std::greater(), &std::pair<Int, Int>::first);
  for (auto [points, guild] : others) places.push_back(guild);
  return places;
}

// Sends the rewards for the final places, and adds the tournament to the players' histories.
void SendTournamentRewards(Game& game, const TournamentState& tournament) {
  std::vector<Int> places = FinalPlaces(game, tournament);
  std::string mode = ModeOf(game, tournament.Run.Id);
  std::map<Int, Json> rewards;  // by place
  for (const auto& [key, row] : game.StaticData.Entries("static_tournamentrewards"))
    if (row.value("m", "") == mode && row.value("sno", Int{0}) == game.World.Season.Number)
      rewards[row.value("no", Int{0})] = row["reward"];
  std::set<Int> rewarded;
  for (const auto& [place, reward] : rewards) {
    if (place < 1 || place > std::ssize(places)) continue;
    Int guild = places[static_cast<std::size_t>(place - 1)];
    const Int trophy = reward.value("trophy", Int{0});
    if (Guild* winner = game.FindGuild(guild); winner && trophy > 0)
      winner->State<GuildCupsState>().Won.push_back({trophy, place, game.World.Season.Number});
    for (Player* player : TakeFighters(game, tournament, guild, rewarded)) {
      player->State<TournamentPlayerState>().Past.push_back(
          {tournament.Run.Id, place, guild, game.World.Season.Number});
      Json gift = GiftFrom(reward);
      gift.update({{"layout", "TournamentFinished"}, {"place_no", place}});
      if (reward.contains("trophy")) gift["trophy_id"] = reward["trophy"];
      SendTournamentGift(game, tournament, *player, guild, std::move(gift));
    }
  }
}

// The players' guilds play for their own countries, and the others for those of the same continent.
void AssignCountries(Game& game, TournamentState& tournament, const std::vector<Int>& guilds) {
  const auto first = std::ranges::find_if(
      game.World.Players, [](const auto& entry) { return !entry.second.IsBot() && entry.second.Guild != 0; });
  const std::string host = first == game.World.Players.end() ? "" : first->second.Country;
  std::vector<std::string> free = ContinentOf(host);
  auto take = [&](Int guild, const std::string& country) {
    if (tournament.Countries.contains(guild) || std::erase(free, country) == 0) return;
    tournament.Countries[guild] = country;
  };
  for (const auto& [id, player] : game.World.Players)
    if (!player.IsBot() && player.Guild != 0) take(player.Guild, player.Country);
  for (const auto& [guild, country] : tournament.Countries) tournament.Settled.insert(guild);
  for (Int guild : guilds) take(guild, game.World.Guilds[guild].Country);
  for (Int guild : guilds)
    if (!free.empty()) take(guild, std::string(free.front()));
}

// A tournament that has not begun. Each play-off needs twice as many guilds as the next one.
TournamentState PlannedTournament(const Game& game, const EventRun& run) {
  const Json& plan = game.StaticData.Entry(TournamentGroup, run.Id);
  const Int firstStage = plan.value("ss", Int{0});
  const bool hasGroups = firstStage == 0;
  Int playOffs = hasGroups ? std::max<Int>(0, plan.value("s", Int{5}) - 1) : std::max<Int>(1, plan.value("s", Int{4}));
  while (playOffs > 1 && Int{1} << playOffs > std::ssize(game.World.Guilds)) --playOffs;
  return {.Run = run,
          .GroupRounds = hasGroups ? RoundsInGroups : 0,
          .PlayOffs = playOffs,
          .FirstPlayOff = std::max<Int>(1, firstStage)};
}

// The guilds of real players come first.
void DrawPlayOffs(Game& game, TournamentState& tournament, std::vector<Int> guilds) {
  std::ranges::stable_partition(guilds, [&](Int id) {
    return std::ranges::any_of(game.FindGuild(id)->Members, [&](Int member) { return !game.PlayerOf(member).IsBot(); });
  });
  guilds.resize(std::size_t{1} << tournament.PlayOffs);
  const MatchType type = tournament.PlayOffs == 1 ? MatchType::FirstPlace : MatchType::Normal;
  for (std::size_t at = 0; at < guilds.size() / 2; ++at)
    AddMatch(game, tournament, 1, guilds[at], guilds[guilds.size() - 1 - at], 0, type);
}

void BeginTournament(Game& game, TournamentState& tournament, const EventRun& run) {
  tournament = PlannedTournament(game, run);
  std::vector<Int> guilds;
  for (const auto& [id, guild] : game.World.Guilds) guilds.push_back(id);
  Random(game.World.Seed + static_cast<std::uint64_t>(tournament.Run.Start), "draw").Shuffle(guilds);
  if (ModeOf(game, run.Id) == ContinentalMode) AssignCountries(game, tournament, guilds);
  if (tournament.GroupRounds == 0) {
    DrawPlayOffs(game, tournament, std::move(guilds));
    return;
  }
  constexpr std::size_t Pairs[RoundsInGroups][GuildsPerGroup] = {{0, 1, 2, 3}, {0, 2, 3, 1}, {0, 3, 1, 2}};
  for (std::size_t first = 0; first + GuildsPerGroup <= guilds.size(); first += GuildsPerGroup)
    for (Int round = 1; round <= RoundsInGroups; ++round) {
      const auto& pairs = Pairs[round - 1];
      Int group = static_cast<Int>(first / GuildsPerGroup) + 1;
      AddMatch(game, tournament, round, guilds[first + pairs[0]], guilds[first + pairs[1]], group, MatchType::Normal);
      AddMatch(game, tournament, round, guilds[first + pairs[2]], guilds[first + pairs[3]], group, MatchType::Normal);
    }
}

// Finishes all rounds before `round` and schedules each following one. After the last one, the winners are rewarded.
void PlayTo(Game& game, TournamentState& tournament, Int round) {
  for (Int done = tournament.Round; done < round; ++done) {
    if (done > 0) EndRound(game, tournament, done);
    tournament.Round = done + 1;
    if (done < tournament.Rounds())
      BeginRound(game, tournament, done + 1);
    else
      SendTournamentRewards(game, tournament);
  }
}

// Advances the tournament to the current time and returns it, or null if there is none.
TournamentState* RunningTournament(Game& game) {
  EventRun run = RunningEvent(game, TournamentGroup, 7, LineCount * game.Options.LineSeconds);
  if (run.Id == 0) return nullptr;
  auto& tournament = game.World.State<TournamentState>();
  if (tournament.Run.Start != run.Start) {
    if (tournament.Run.Id != 0) PlayTo(game, tournament, tournament.Rounds() + 1);
    BeginTournament(game, tournament, run);
  }
  Int round = 1;
  while (round <= tournament.Rounds() && game.Now() >= tournament.RoundStart(round + 1)) ++round;
  if (round > tournament.Round) {  // never restart a round, even if the clock was set back
    PlayTo(game, tournament, round);
    BeginMatches(game, tournament, round);
  }
  return &tournament;
}

// The first real player decides where a continental tournament takes place.
void MoveToContinentOf(Game& game, TournamentState& tournament, const Player& player) {
  const bool hasOthers = std::ranges::any_of(game.World.Players, [&](const auto& entry) {
    return !entry.second.IsBot() && entry.second.Guild != 0 && entry.first != player.Id;
  });
  if (hasOthers) return;
  std::vector<Int> guilds;
  for (const auto& [guild, country] : std::exchange(tournament.Countries, {})) guilds.push_back(guild);
  AssignCountries(game, tournament, guilds);
}

// Whether a real player has decided on the guild's country.
bool IsSettled(Game& game, const TournamentState& tournament, Int guild) {
  return tournament.Settled.contains(guild) || !EarlierFighters(game, tournament, guild).empty();
}

// For a player who has joined the guild since the draw. The first real player of a guild decides, once: the same player
// may have a second device that reports another country.
void PlayForOwnCountry(Game& game, TournamentState& tournament, const Player& player) {
  auto team = tournament.Countries.find(player.Guild);
  if (team == tournament.Countries.end() || player.Country.empty()) return;
  if (IsSettled(game, tournament, player.Guild)) return;
  tournament.Settled.insert(player.Guild);
  if (team->second == player.Country) return;
  auto other = std::ranges::find(tournament.Countries, player.Country, [](const auto& one) { return one.second; });
  if (other == tournament.Countries.end()) {
    MoveToContinentOf(game, tournament, player);
    return;
  }
  for (Int member : game.World.Guilds.at(other->first).Members)
    if (!game.PlayerOf(member).IsBot()) return;
  std::swap(team->second, other->second);
}

Json TournamentSummary(const TournamentState& tournament) {
  return {{"id", tournament.Run.Id},
          {"startts", tournament.RoundStart(1)},
          {"endts", tournament.RoundStart(tournament.Rounds() + 1)},
          {"endtsprev", tournament.Run.End},
          {"endtslp", tournament.RoundStart(tournament.GroupRounds + 1)},
          {"name", ""},
          {"host", "PL"}};
}

// The calendar begins with the group of `guild`.
void AddTournament(Game& game, TournamentState& tournament, Int guild, Json& answer) {
  std::string id = std::to_string(tournament.Run.Id);
  for (auto& match : tournament.Matches)
    if (match.Round == tournament.Round) ReadScores(game, match);
  EventRun next = NextEvent(game, TournamentGroup, tournament.Run, 7, LineCount * game.Options.LineSeconds);
  answer["tournaments"] = Json::array({TournamentSummary(tournament)});
  if (next.Id != tournament.Run.Id) answer["tournaments"].push_back(TournamentSummary(PlannedTournament(game, next)));
  answer["tournament_map"][id] = CalendarView(game, tournament, guild);
  Json& table = answer["tournament_league_table"][id] = Json::array();
  for (const auto& row : GroupTable(game, tournament)) {
    table.push_back({{"id", row.Guild},
                     {"points", row.Points},
                     {"goals_scored", row.Scored},
                     {"goals_against", row.Against},
                     {"matches", row.Matches}});
    AddGuildSummary(game, row.Guild, answer);
  }
}

Match* OwnMatch(TournamentState& tournament, Int guild) {
  auto own = std::ranges::find_if(tournament.Matches, [&](const Match& match) {
    return match.Round == tournament.Round && (match.Guild1 == guild || match.Guild2 == guild);
  });
  return guild == 0 || own == tournament.Matches.end() ? nullptr : &*own;
}

void AddOwnMatch(Game& game, TournamentState& tournament, const Player& player, Json& answer) {
  if (const Match* match = OwnMatch(tournament, player.Guild)) AddAnyBattle(game, match->Battle, true, answer);
}

// Tells the players about each new round.
void TickTournament(Game& game) {
  auto tournament = RunningTournament(game);
  if (!tournament || tournament->AnnouncedRound == tournament->Round) return;
  tournament->AnnouncedRound = tournament->Round;
  for (Int id : game.OnlinePlayers()) {
    Json news = Json::object();
    Player& player = game.PlayerOf(id);
    AddTournament(game, *tournament, player.Guild, news);
    AddOwnMatch(game, *tournament, player, news);
    AddTournamentHistory(player, news);
    game.PushWithTime(id, std::move(news));
    game.MarkChanged(id);
  }
}

// For the other players, who have seen another country in the calendar.
void PushCalendar(Game& game, TournamentState& tournament, Int except) {
  for (Int id : game.OnlinePlayers()) {
    if (id == except) continue;
    Json calendar = Json::object();
    AddTournament(game, tournament, game.PlayerOf(id).Guild, calendar);
    game.Push(id, calendar);
  }
}

void GetTournaments(Call& call) {
  if (auto tournament = RunningTournament(call.Game)) AddTournament(call.Game, *tournament, call.Me.Guild, call.Answer);
}

// New rounds may have begun.
void AddTournamentOnReturn(Call& call) {
  auto tournament = RunningTournament(call.Game);
  if (!tournament) return;
  AddTournament(call.Game, *tournament, call.Me.Guild, call.Answer);
  AddOwnMatch(call.Game, *tournament, call.Me, call.Answer);
}

void AddTournamentAtLogin(Call& call) {
  Json modes = Json::array();
  for (const auto& [key, entry] : call.Game.StaticData.Entries(TournamentGroup)) modes.push_back(entry.value("m", ""));
  call.Answer["setup"].update({{"tournament_modes", modes}, {"observe_en", EnergyForWatching}});
  AddTournamentHistory(call.Me, call.Answer);
  auto tournament = RunningTournament(call.Game);
  if (!tournament) return;
  const auto countries = tournament->Countries;
  PlayForOwnCountry(call.Game, *tournament, call.Me);
  if (tournament->Countries != countries) PushCalendar(call.Game, *tournament, call.Me.Id);
  AddTournament(call.Game, *tournament, call.Me.Guild, call.Answer);
  AddOwnMatch(call.Game, *tournament, call.Me, call.Answer);
}

Json OwnRewards(Game&, Player& player) {
  const auto& state = player.State<TournamentPlayerState>();
  return {{"en_tour", state.Energy}, {"next_observe_ts", state.NextWatchingReward}};
}

void ClaimMatchEnergy(Call& call) {
  auto& state = call.Me.State<TournamentPlayerState>();
  const Battle& battle = BattleOf(call.Game, call.Request.Number("battle_id"));
  if (state.Energy <= 0 || !battle.IsTournament || SideOf(battle, call.Me.Guild) == 0)
    throw Refusal("There is no energy to collect");
  call.Me.Energy += std::exchange(state.Energy, 0);
}

void ClaimWatchingReward(Call& call) {
  auto& state = call.Me.State<TournamentPlayerState>();
  const Battle& battle = BattleOf(call.Game, call.Request.Number("battle_id"));
  if (!battle.IsTournament || call.Game.Now() < state.NextWatchingReward)
    throw Refusal("There is no energy to collect");
  state.NextWatchingReward = call.Game.Now() + SecondsPerDay;
  call.Me.Energy += EnergyForWatching;
}

// --- Developer commands

TournamentState& TournamentForCommand(Call& call) {
  auto tournament = RunningTournament(call.Game);
  if (!tournament || tournament->Round > tournament->Rounds()) throw Refusal("There is no tournament now");
  return *tournament;
}

// Gives each line to one side. In a draw, both sides get half of the points.
void DecideLines(Battle& battle, Int winner) {
  constexpr Int FirstLineOfOthers = 7;  // the seven lines before it are worth as much as the last three
  for (Int line = 0; line < std::ssize(battle.Lines); ++line) {
    Int side = winner != 0 ? winner : line < FirstLineOfOthers ? 1 : 2;
    Int lead = 0;
    Fighter* best = nullptr;
    for (auto& fighter : battle.Lines[static_cast<std::size_t>(line)]) {
      lead += fighter.Side == side ? fighter.Score : -fighter.Score;
      if (fighter.Side == side && (!best || fighter.Score > best->Score)) best = &fighter;
    }
    if (best && lead <= 0) best->Score += 10 - lead;
  }
}

// Plays the player's match to the end of its regular time, or of its overtime, as if the player had fought in it.
void EndMatch(Call& call, const CommandArguments& arguments) {
  const std::string result = arguments.Words.empty() ? "" : arguments.Words[0];
  if (result != "won" && result != "lost" && result != "draw") throw Refusal("The result is won, lost or draw");
  auto& tournament = TournamentForCommand(call);
  const Match* match = OwnMatch(tournament, call.Me.Guild);
  if (match == nullptr) throw Refusal("Your guild has no match now");
  Battle& battle = BattleOf(call.Game, match->Battle);
  if (battle.Results.size() == battle.Lines.size()) throw Refusal("This match is over");
  const Int own = SideOf(battle, call.Me.Guild);
  tournament.Fighters[call.Me.Guild].insert(call.Me.Id);
  DecideLines(battle, result == "draw" ? 0 : result == "won" ? own : 3 - own);
  if (std::ssize(battle.Lines) == LineCount) battle.Results.clear(), battle.Points1 = battle.Points2 = 0;
  battle.PlayedTo = call.Game.Now();
  battle.Start = call.Game.Now() - std::ssize(battle.Lines) * battle.LineSeconds;
  PlayBattle(call.Game, battle, call.Game.Now());
  AddBattle(call.Game, battle, true, call.Answer);
  AddTournament(call.Game, tournament, call.Me.Guild, call.Answer);
}

void EndTournamentRound(Call& call, const CommandArguments& arguments) {
  auto& tournament = TournamentForCommand(call);
  const Int end = call.Game.Now() + std::max<Int>(0, arguments.Number(0));
  const Int shift = tournament.RoundStart(tournament.Round + 1) - end;
  tournament.Ahead += shift;
  for (const auto& match : tournament.Matches) {
    auto battle = call.Game.World.Battles.find(match.Battle);
    if (match.Round != tournament.Round || battle == call.Game.World.Battles.end()) continue;
    if (battle->second.Results.size() < battle->second.Lines.size()) battle->second.Start -= shift;
  }
  AddTournament(call.Game, tournament, call.Me.Guild, call.Answer);
  AddOwnMatch(call.Game, tournament, call.Me, call.Answer);
}

const FeatureRegistration TournamentsFeature(
    {.Name = "tournaments",
     .Tasks = {{"tournament/getlist", GetTournaments},
               {"tournament/claimskirmishenergy", ClaimMatchEnergy},
               {"tournament/claimobserveskirmishenergy", ClaimWatchingReward}},
     .Members = {{"player", OwnRewards}},
     .Commands =
         {{"endmatch", "ends your tournament match: won, lost or draw", {"result"}, EndMatch},
          {"endround", "ends the round of the tournament in so many seconds", {"[seconds]"}, EndTournamentRound}},
     .OnLogin = AddTournamentAtLogin,
     .OnReturn = AddTournamentOnReturn,
     .OnTick = TickTournament});

}  // namespace

std::vector<std::string> ContinentOf(const std::string& country) {
  const auto continent = std::ranges::find_if(Continents, [&](std::string_view countries) {
    return country.size() == 2 && countries.find(country) != countries.npos;
  });
  return Split(continent == std::end(Continents) ? Continents[0] : *continent, ',');
}

std::string CountryPlayedFor(const Game& game, const Player& player) {
  const auto& countries = game.World.State<TournamentState>().Countries;
  const auto team = countries.find(player.Guild);
  return team == countries.end() ? player.Country : team->second;
}

// Tournaments of a type that has no table use the first one.
Json TournamentMultipliers(const Game& game, Int tournament) {
  const Json tables = game.StaticData.Setting("roll_mul_req_energy_tournament", Json::array());
  auto table =
      std::ranges::find(tables, ModeOf(game, tournament), [](const Json& one) { return one.value("Type", ""); });
  if (table == tables.end()) table = tables.begin();
  return table == tables.end() ? Json() : table->value("Values", Json());
}

bool IsBetweenCountries(const Game& game, const Battle& battle) {
  return battle.IsTournament && game.World.State<TournamentState>().Countries.contains(battle.Guild1);
}

void FinishTournamentBefore(Game& game, Int time) {
  auto& tournament = game.World.State<TournamentState>();
  const Int rounds = tournament.Rounds();
  if (tournament.Run.Id != 0 && tournament.RoundStart(rounds + 1) <= time) PlayTo(game, tournament, rounds + 1);
}

bool IsInCurrentRound(const Game& game, Int battle) {
  const auto& tournament = game.World.State<TournamentState>();
  auto match = std::ranges::find(tournament.Matches, battle, &Match::Battle);
  return match != tournament.Matches.end() && match->Round == tournament.Round;
}

void AddMatchToGift(Game& game, const Battle& battle, Int playerGuild, Json& gift) {
  const auto& tournament = game.World.State<TournamentState>();
  auto match = std::ranges::find(tournament.Matches, battle.Id, &Match::Battle);
  if (match == tournament.Matches.end()) return;
  gift.update({{"tournament_id", tournament.Run.Id},
               {"tournament_stage", tournament.StageOf(match->Round)},
               {"battle_tournament_type", match->Type}});
  for (auto [key, guild] :
       {std::pair("cc", playerGuild), std::pair("cc1", battle.Guild1), std::pair("cc2", battle.Guild2)})
    if (auto country = tournament.Countries.find(guild); country != tournament.Countries.end())
      gift[key] = country->second;
}

void AddTournamentHistory(const Player& player, Json& answer) {
  Json past = Json::array();
  for (const auto& one : player.State<TournamentPlayerState>().Past)
    past.push_back({{"t_id", one.Id}, {"pl", one.Place}, {"g", one.Guild}, {"s", one.Season}});
  answer["player_tournaments_history"][std::to_string(player.Id)] = past;
}

CupCounts CupsOf(const Game& game, const Player& player, Int season) {
  CupCounts cups;
  for (const auto& one : player.State<TournamentPlayerState>().Past) {
    if (one.Season != season || one.Place > 3) continue;
    ++cups.Trophies;
    if (one.Place == 1) ++(ModeOf(game, one.Id) == "global" ? cups.Global : cups.Local);
  }
  return cups;
}

Json CupsView(const Guild& guild) {
  Json rows = Json::array();
  for (const auto& cup : guild.State<GuildCupsState>().Won)
    rows.push_back({{"sid", cup.Trophy},
                    {"s", cup.Season},
                    {"d", guild.Division},
                    {"p", cup.Place},
                    {"t", cup.Trophy > 220 ? "Global" : "Zone"}});
  return rows;
}

void ForgetCups(Guild& guild) {
  guild.State<GuildCupsState>().Won.clear();
}

}  // namespace Server
