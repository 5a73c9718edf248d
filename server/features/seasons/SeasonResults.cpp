/*
 * Closes a season for the players and serves their season history. SendSeasonResults first turns
 * each human player's uncollected battle and pass rewards into gifts, which still adds season
 * points, and only then takes the ranking and the guild tables, hands out places and trophies,
 * files a PastSeason and empties the passes. It reads the running season's number, end and
 * fixtures, so it has to run before BeginSeason replaces them. During the season CountForSeason
 * and CountBattleFor fill the SeasonCounts that this closing step reads and resets. SeasonsOf
 * later joins the filed seasons with invented ones.
 */
#include <algorithm>
#include <array>

#include "server/features/battle/Battles.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/seasons/Seasons.h"
#include "server/features/tournaments/Tournaments.h"
#include "server/game/Rules.h"

// What players take from a season: its results are gifts, and everything that they have not collected is kept for them.

namespace Server {

namespace {

// Applies both to a guild's place in its division and to a player's place in the ranking.
constexpr Int LastPlaceWithTrophy = 3;
constexpr Int SummaryDays = 14;

// What the summary of a season shows.
struct SeasonCounts {
  Int Goals = 0, Cards = 0, Level = 0, Trophies = 0;  // Level is the one at the start
  Int Champion = 0, Spearhead = 0;                    // battles in which the player was one
  Int Lines = 0, Battles = 0;                         // won with the player's help
  // Kept by guild because a player may change guilds during a season; ResultFor picks the one
  // whose place counts.
  std::map<Int, Int> BattlesFor;                      // by guild: battles in which the player has rolled

  SAVED_FIELDS(SeasonCounts, Goals, Cards, Level, Trophies, Champion, Spearhead, Lines, Battles, BattlesFor)
};

// Serves players and guilds alike. For a guild, Lines and Battles are its table totals and the
// fields from Champion on keep their defaults; for a player, they are the player's own.
struct PastSeason {
  Int Guild = 0, Division = 0, Lines = 0, Battles = 0, Place = 0;
  Int Champion = 0, Spearhead = 0;
  bool WonRanking = false;
  Int LocalCups = 0, GlobalCups = 0;

  SAVED_FIELDS(PastSeason, Guild, Division, Lines, Battles, Place, Champion, Spearhead, WonRanking, LocalCups,
               GlobalCups)
};

// Counts covers the running season and starts afresh in SendSummary. The Last fields hold the
// previous season's figures, from which the summary works out growth.
struct SeasonHistoryState {
  SeasonCounts Counts;
  Int LastGoals = 0, LastCards = 0, LastLevels = 0, LastTrophies = 0;
  std::map<Int, PastSeason> Past;  // by season number

  SAVED_FIELDS(SeasonHistoryState, Counts, LastGoals, LastCards, LastLevels, LastTrophies, Past)
};

struct GuildSeasonsState {
  std::map<Int, PastSeason> Past;  // by season number

  SAVED_FIELDS(GuildSeasonsState, Past)
};

// The group becomes the gift's layout, by which other functions here find gifts again. A place or
// guild of 0 means none and leaves its key out.
void SendResult(Game& game, Player& player, const char* group, Json gift, Int place = 0, Int guild = 0,
                Int daysToLast = 0) {
  gift["layout"] = group;
  gift["season_no"] = game.World.Season.Number;
  if (place > 0) gift["rank"] = place;
  if (guild > 0) gift["guild_id"] = guild;
  SendGift(game, player, std::move(gift), daysToLast);
}

void RemoveExpiredGifts(Game& game, Player& player) {
  // A gift that ran out between the season's end and now could still be collected when the season
  // ended, so it stays. With an end at 1000 and the server back at 5000, a gift expiring at 3000
  // is kept and one expiring at 900 goes.
  const Int end = std::min(game.Now(), game.World.Season.End);  // the server may have been off since
  std::erase_if(GiftsOf(player), [end](const auto& gift) {
    // A missing or zero time means that the gift does not expire.
    const Int expiresAt = gift.second.value("expts", Int{0});
    // The result of a hunt prolongs those of its milestones.
    const bool mayLast = gift.second.value("layout", "") == "HitThreeEventMilestone";
    return expiresAt > 0 && expiresAt < end && !mayLast;
  });
}

// The season points of uncollected battle rewards still count for the season that ends.
void KeepBattleRewards(Game& game, Player& player) {
  // Has to come first, or battle rewards that expired during the season would be turned into new
  // gifts.
  RemoveExpiredGifts(game, player);
  // The new gifts are sent only after the erasing, so that nothing is sent while the player's
  // gifts are being walked.
  std::vector<Json> kept;
  std::erase_if(GiftsOf(player), [&](const auto& entry) {
    if (entry.second.value("layout", "") != "Battle") return false;
    const Json reward = RewardOf(entry.second);
    // Goes straight into the pass, so the ranking and the second look at the pass in
    // KeepUncollectedRewards include these points.
    player.Pass.Points += reward.value("spass_pts", Int{0});
    RewardSum sum;
    sum.Add(player, reward);
    kept.push_back(sum.Gift());
    return true;
  });
  for (Json& gift : kept) SendResult(game, player, "AClaimedBattle", std::move(gift));
}

// Adds what the player has reached in the season pass and not collected.
void AddPassRewards(const Game& game, const Player& player, bool isPremium, RewardSum& sum) {
  const SeasonPass& pass = player.Pass;
  // One bit for each tier that can be taken once; repeating tiers are counted in finals instead.
  const Int taken = isPremium ? pass.PremiumTaken : pass.Taken;
  const Int finals = isPremium ? pass.PremiumFinalsTaken : pass.FinalsTaken;
  for (const auto& [id, tier] : game.StaticData.Entries("static_seasonpasses")) {
    const Int excess = pass.Points - tier.value("pts", Int{0});
    if (tier.value("season_no", Int{0}) != game.World.Season.Number || excess < 0) continue;
    const Int bit = Int{1} << (tier.value("no", Int{1}) - 1), every = tier.value("repeat_pts", Int{0});
    // A repeating tier is due once on being reached and again after every further step. With pts
    // 1000, repeat_pts 200 and 1500 points, the excess of 500 gives 500 / 200 + 1 = 3, and with
    // one already taken 2 are left. Other tiers give 1 until their bit is set; tier 3 has bit 4.
    const Int left = every > 0 ? excess / every + 1 - finals : (taken & bit) ? 0 : 1;
    sum.Add(player, tier.value(isPremium ? "premium" : "normal", Json::object()), left);
  }
}

bool HasSeasonPass(const Game& game, const Player& player) {
  return player.Pass.PremiumUntil >= game.World.Season.End;
}

// Returns an empty object if everything is collected.
Json PassRewardsLeft(const Game& game, const Player& player) {
  RewardSum sum;
  AddPassRewards(game, player, false, sum);
  if (HasSeasonPass(game, player)) AddPassRewards(game, player, true, sum);
  return sum.Gift();
}

// For a season pass that is paid for and has not arrived.
struct MissedPassState {
  // The end serves as key because TakeMissedPassRewards looks for the first season that ended
  // after an order.
  std::map<Int, Json> Seasons;    // the rewards, by the end of the season
  Json Rewards = Json::object();  // those of the last season, in worlds of earlier versions

  SAVED_FIELDS(MissedPassState, Seasons, Rewards)
};

void KeepMissedPassRewards(const Game& game, Player& player) {
  RewardSum sum;
  // With a premium pass these rewards are already among the gifts, so nothing is added to the sum
  // and they are not given twice.
  if (!HasSeasonPass(game, player)) AddPassRewards(game, player, true, sum);
  player.State<MissedPassState>().Seasons[game.World.Season.End] = RewardOf(sum.Gift());
}

// Rewards of the pass that only the points of the last battles have reached are shown with those of the battles.
void KeepUncollectedRewards(Game& game, Player& player) {
  // Has to be asked before the battle rewards add their points. If all was collected at 900 points
  // and battles add 200, a tier at 1000 is new and goes with the battles. If anything was open
  // before, all that is left goes under the pass.
  const bool isPassCollected = PassRewardsLeft(game, player).empty();
  KeepBattleRewards(game, player);
  if (Json left = PassRewardsLeft(game, player); !left.empty())
    SendResult(game, player, isPassCollected ? "AClaimedBattle" : "AClaimedSPass", std::move(left));
  // Comes last, when the points are final.
  KeepMissedPassRewards(game, player);
}

// Rewards are listed by place, with season 0 for the seasons that have none of their own.
Json PlaceReward(const Game& game, const char* group, const std::string& place) {
  const auto& rewards = game.StaticData.Entries(group);
  for (Int season : {game.World.Season.Number, Int{0}}) {
    // In season 7, place 4 of division 1 is looked up as 1_4_7 and then as 1_4_0; place 2 of the
    // player ranking as 2_7 and then 2_0.
    const auto found = rewards.find(place + "_" + std::to_string(season));
    if (found != rewards.end()) return GiftFrom(found->second.value("reward", Json::object()));
  }
  return Json::object();
}

// Returns the number of trophies.
Int SendPlaces(Game& game, Player& player, const PastSeason& result, Int rank) {
  // Guild place and player rank are handled separately, so a player can get up to two trophies
  // here. A trophy is sent even if no reward is listed for the place.
  const std::string division = std::to_string(result.Division);
  Int trophies = 0;
  if (result.Place > 0) {
    Json reward = PlaceReward(game, "static_leaguerewards", division + "_" + std::to_string(result.Place));
    if (!reward.empty()) SendResult(game, player, "League", std::move(reward), result.Place, result.Guild);
    if (result.Place <= LastPlaceWithTrophy) {
      SendResult(game, player, "GTrophy", Json::object(), result.Place, result.Guild);
      ++trophies;
    }
  }
  if (rank > 0) {
    Json reward = PlaceReward(game, "static_playerrankingrewards", std::to_string(rank));
    if (!reward.empty()) SendResult(game, player, "SeasonRank", std::move(reward), rank);
    if (rank <= LastPlaceWithTrophy) {
      SendResult(game, player, "PTrophy", Json::object(), rank);
      ++trophies;
    }
  }
  return trophies;
}

// Each count comes with its growth since the previous season, in per cent.
void SendSummary(Game& game, Player& player, Int trophies) {
  auto& history = player.State<SeasonHistoryState>();
  // Leaves at most one summary among the gifts, also when no new one follows.
  std::erase_if(GiftsOf(player), [](const auto& gift) { return gift.second.value("layout", "") == "SeasonWrapped"; });
  Json summary = Json::object();
  bool hasPlayed = false;
  const auto add = [&](const std::string& key, Int now, Int& last) {
    hasPlayed = hasPlayed || now > 0;
    summary[key] = now;
    // Growth from 40 to 50 gives 25. A decline, or a previous season with nothing, gives 0, which
    // also avoids dividing by zero.
    summary[key + "_pct"] = last > 0 && now > last ? (now - last) * 100 / last : 0;
    // The reference leads into the stored history, so the next season compares with this one even
    // if no summary is sent.
    last = now;
  };
  add("goals", history.Counts.Goals, history.LastGoals);
  add("cardpoints", history.Counts.Cards, history.LastCards);
  // A start level of 0 means that none has been recorded yet, and the player is taken to have
  // begun at level 1.
  add("levels", player.Level - std::max<Int>(history.Counts.Level, 1), history.LastLevels);
  add("trophies", trophies, history.LastTrophies);
  if (hasPlayed) SendResult(game, player, "SeasonWrapped", std::move(summary), 0, 0, SummaryDays);
  // Clears all other counts, BattlesFor included, so ResultFor and AddOwnResults must have read
  // them before.
  history.Counts = {.Level = player.Level};
}

// What the player has won in the current season so far.
void AddOwnResults(const Game& game, const Player& player, PastSeason& result) {
  // Replaces the guild totals that ResultFor copied with the player's own; guild, division, place
  // and ranking win stay as they are.
  const SeasonCounts& counts = player.State<SeasonHistoryState>().Counts;
  result.Lines = counts.Lines;
  result.Battles = counts.Battles;
  result.Champion = counts.Champion;
  result.Spearhead = counts.Spearhead;
  const CupCounts cups = CupsOf(game, player, game.World.Season.Number);
  result.LocalCups = cups.Local;
  result.GlobalCups = cups.Global;
}

// Places start at 1 in each division, following the order of LeagueTable. Guilds without a fixture
// in the season do not appear.
std::map<Int, PastSeason> GuildResults(Game& game) {
  std::map<Int, PastSeason> results;
  for (Int division = 1; division <= DivisionCount; ++division) {
    Int place = 0;
    for (const Standing& standing : LeagueTable(game, division)) {
      results[standing.Guild] = {.Guild = standing.Guild,
                                 .Division = division,
                                 .Lines = standing.Lines,
                                 .Battles = standing.Battles,
                                 .Place = ++place};
    }
  }
  return results;
}

}  // namespace

// Bots are ranked too and can take places ahead of players. The stable sort leaves players with
// equal points in the order of World.Players.
std::vector<Int> SeasonRanking(const Game& game) {
  std::vector<Int> players;
  for (const auto& [id, player] : game.World.Players)
    if (player.Pass.Points > 0) players.push_back(id);
  std::ranges::stable_sort(players, std::greater(), [&](Int id) { return game.World.Players.at(id).Pass.Points; });
  return players;
}

void CountBattleFor(Player& player, Int guild) {
  if (!player.IsBot()) ++player.State<SeasonHistoryState>().Counts.BattlesFor[guild];
}

namespace {

// The result of the guild for which the player has fought most, of those that still exist, or the best one if there are
// several. Players who have not fought get no place.
PastSeason ResultFor(const Game& game, const Player& player, const std::map<Int, PastSeason>& guilds) {
  const SeasonCounts& counts = player.State<SeasonHistoryState>().Counts;
  Int guild = player.Guild, most = 0;
  for (const auto& [other, battles] : counts.BattlesFor) {
    if (!guilds.contains(other) || battles < most) continue;
    // With 5 battles each for guilds in places 9 and 2, the one in place 2 counts; a sixth battle
    // for the other would decide for that one. The first guild accepted has more than 0 battles,
    // so places are compared only once a guild from the table is chosen.
    if (battles > most || guilds.at(other).Place < guilds.at(guild).Place) guild = other, most = battles;
  }
  const auto found = guilds.find(guild);
  PastSeason result = found == guilds.end() ? PastSeason() : found->second;
  // In a season that began without counts by guild, an attack is the sign that the player has
  // fought, and the current guild's place applies.
  const bool hasFoughtUncounted =
      !game.World.Season.CountsBattlesByGuild && counts.BattlesFor.empty() && counts.Goals > 0;
  // Guild and division stay for the history; only the place goes, and with it the league reward
  // and trophy.
  if (most == 0 && !hasFoughtUncounted) result.Place = 0;
  return result;
}

}  // namespace

Json TakeMissedPassRewards(Player& player, Int orderedAt) {
  auto& [seasons, ofEarlierVersion] = player.State<MissedPassState>();
  if (seasons.empty()) return std::exchange(ofEarlierVersion, Json::object());
  // With seasons ending at 100, 200 and 300, an order at 150 gets the one ending at 200. An order
  // at 350 finds none and falls back to the last.
  auto season = seasons.upper_bound(orderedAt);
  if (season == seasons.end()) --season;
  // The emptied entry stays in the map, so a second call for the same season gets nothing rather
  // than another season's rewards.
  return std::exchange(season->second, Json::object());
}

void SendSeasonResults(Game& game) {
  const Int season = game.World.Season.Number;
  // A pass of its own over all players, since battle rewards can still change anyone's points and
  // thus everyone's rank.
  for (auto& [id, player] : game.World.Players)
    if (!player.IsBot()) KeepUncollectedRewards(game, player);
  // Both are taken before the loop below, which empties the passes one by one.
  const auto ranking = SeasonRanking(game);
  const auto guilds = GuildResults(game);
  for (auto& [id, player] : game.World.Players) {
    if (!player.IsBot()) {
      PastSeason result = ResultFor(game, player, guilds);
      const auto found = std::ranges::find(ranking, id);
      const Int rank = found == ranking.end() ? 0 : found - ranking.begin() + 1;
      result.WonRanking = rank == 1;
      AddOwnResults(game, player, result);
      // Filed before SendSummary resets the counts.
      player.State<SeasonHistoryState>().Past[season] = result;
      SendSummary(game, player, SendPlaces(game, player, result, rank) + CupsOf(game, player, season).Trophies);
      game.MarkChanged(id);
    }
    // Outside the condition, so that the points of bots do not carry over into the next ranking
    // either.
    player.Pass = {};
  }
  for (const auto& [id, result] : guilds)
    if (Guild* guild = game.FindGuild(id)) guild->State<GuildSeasonsState>().Past[season] = result;
}

namespace {

// The order of the values is fixed: ChampionColumn relies on it, and SeasonsOf fills its invented
// rows in the same order up to 15 values.
Json HistoryRow(const PastSeason& result, Int season) {
  Json values = {result.Lines,
                 result.Battles,
                 result.Place,
                 result.Champion,
                 result.Spearhead,
                 result.WonRanking ? 1 : 0,
                 0,
                 0,
                 result.GlobalCups,
                 result.LocalCups};
  while (values.size() < 15) values.push_back(0);
  return {{"g", result.Guild}, {"s", season}, {"d", result.Division}, {"v", values}};
}

Json PastSeasonOf(const Player& player, Int season) {
  const auto& past = player.State<SeasonHistoryState>().Past;
  const auto found = past.find(season);
  return found == past.end() ? Json() : HistoryRow(found->second, season);
}

// Null while nothing has been won.
Json CurrentSeasonOf(Game& game, const Player& player) {
  const Guild* guild = game.FindGuild(player.Guild);
  PastSeason result{.Guild = player.Guild, .Division = guild == nullptr ? 0 : guild->Division};
  // Compared with afterwards, so that merely belonging to a guild does not count as a result.
  const PastSeason nothing = result;
  AddOwnResults(game, player, result);
  return result == nothing ? Json() : HistoryRow(result, game.World.Season.Number);
}

// One that no player has founded, if there is any left.
const Guild& AnyOldGuild(const Game& game, Random& random) {
  std::vector<const Guild*> old;
  for (const auto& [id, guild] : game.World.Guilds)
    if (FoundingSeason(guild) == 0) old.push_back(&guild);
  // The fallback takes the first guild, so the world must have at least one.
  return old.empty() ? game.World.Guilds.begin()->second : *random.Pick(old);
}

}  // namespace

Json SeasonsOf(Game& game, const Player& player) {
  // Seeded by world and player, so that asking again does not invent a different past.
  Random past(game.World.Seed + static_cast<std::uint64_t>(player.Id), "player history");
  Json seasons = Json::array();
  const Guild* guild = game.FindGuild(player.Guild);
  // Stands in for the seasons before the player's present guild was founded, and for all of them
  // if the player has no guild.
  const Guild& former = guild != nullptr && FoundingSeason(*guild) == 0 ? *guild : AnyOldGuild(game, past);
  auto formerPlaces = PastPlacesOf(game, former);
  auto places = guild == nullptr ? std::map<Int, SeasonPlace>() : PastPlacesOf(game, *guild);
  const Int current = game.World.Season.Number;
  Int first = current;
  // A bot that joined 95 days ago in season 12 has 95 / 30 = 3 earlier seasons and starts at 9.
  // Players go back only through an unbroken run of filed seasons.
  if (player.IsBot()) first -= std::min<Int>(current - 1, (game.Now() - player.Joined) / (SeasonDays * SecondsPerDay));
  while (first > 1 && !PastSeasonOf(player, first - 1).is_null()) --first;
  for (Int season = first; season < current; ++season) {
    const bool isFormer = !places.contains(season);
    const SeasonPlace place = (isFormer ? formerPlaces : places)[season];
    Json values = {past.Between(20, 90), past.Between(5, 25), place.Place,
                   past.Between(0, 4),   past.Between(0, 3),  past.Chance(0.3)};
    for (const bool hasWon : {past.Chance(0.1), past.Chance(0.1), place.GlobalPlace == 1, place.ZonePlace == 1})
      values.push_back(hasWon ? 1 : 0);
    while (values.size() < 15) values.push_back(0);
    // Drawn even if a filed season replaces it, so that a season uses up its random numbers either
    // way.
    Json invented = {{"g", isFormer ? former.Id : player.Guild}, {"s", season}, {"d", place.Division}, {"v", values}};
    Json played = PastSeasonOf(player, season);
    seasons.push_back(played.is_null() ? invented : played);
  }
  if (Json running = CurrentSeasonOf(game, player); !running.is_null()) seasons.push_back(std::move(running));
  return seasons;
}

std::map<Int, SeasonPlace> PastPlacesOf(const Game& game, const Guild& guild) {
  std::map<Int, SeasonPlace> places;
  for (const auto& [season, played] : guild.State<GuildSeasonsState>().Past)
    places[season] = {.Division = played.Division, .Place = played.Place};
  // Walks back from the present division, moving at most one per invented season. A filed season
  // sets the division from which the walk goes on.
  Int division = guild.Division;
  for (Int season = game.World.Season.Number - 1; season > 0; --season) {
    // A generator for each season keeps its draws independent of how many other seasons are filed.
    Random invented(game.World.Seed + static_cast<std::uint64_t>(guild.Id), "place " + std::to_string(season));
    const auto [place, isMissing] = places.try_emplace(season);
    if (isMissing)
      place->second = {.Division = std::clamp<Int>(division + invented.Between(-1, 1), 1, DivisionCount),
                       .Place = invented.Between(1, GuildsInDivision),
                       .ZonePlace = invented.Between(1, 4),
                       .GlobalPlace = invented.Between(1, 8)};
    division = place->second.Division;
  }
  // Drops what lies before the founding and keeps the founding season itself. With a founding
  // season of 0 nothing is dropped.
  places.erase(places.begin(), places.lower_bound(FoundingSeason(guild)));
  return places;
}

namespace {

// Cards, lines and battles grow by the given count; attacks and the titles of champion and
// spearhead by one per call.
void CountForSeason(Game&, Player& player, std::string_view activity, Int count, Int) {
  SeasonCounts& counts = player.State<SeasonHistoryState>().Counts;
  if (activity == "attack") ++counts.Goals;
  if (activity == "collect card") counts.Cards += count;
  if (activity == "win line") counts.Lines += count;
  if (activity == "win guild battle" || activity == "win country battle") counts.Battles += count;
  if (activity == "champion") ++counts.Champion;
  if (activity == "spearhead") ++counts.Spearhead;
}

void EndSeasonSoon(Call& call, const CommandArguments& arguments) {
  // The clients get the battles anew with their new times.
  for (Int id : call.Game.OnlinePlayers()) {
    Json forgotten = Json::object();
    const Player& player = call.Game.PlayerOf(id);
    if (player.Guild == 0) continue;
    for (Int battle : BattlesOf(call.Game, player.Guild)) forgotten[std::to_string(battle)] = {{"del", 1}};
    call.Game.Push(id, {{"battle_log", forgotten}});
  }
  // At least one second ahead, so that the season ends through the regular PlaySeason and not in
  // the past.
  MoveSeasonEnd(call.Game, call.Game.Now() + std::max<Int>(1, arguments.Number(0, 10)));
}

void AddSeasonPoints(Call& call, const CommandArguments& arguments) {
  call.Me.Pass.Points += arguments.Number(0);
}

void WinLeague(Call& call, const CommandArguments&) {
  // Without a counted battle ResultFor would give the player no place, however well the guild
  // does.
  CountBattleFor(call.Me, call.Me.Guild);
  for (Fixture& fixture : call.Game.World.Season.Fixtures) {
    const bool isFirst = fixture.Guild1 == call.Me.Guild;
    // Battles still to be finished are left out, as RecordResult would overwrite them.
    if (!fixture.Done || (!isFirst && fixture.Guild2 != call.Me.Guild)) continue;
    fixture.Lines1 = isFirst ? LineCount : 0;
    fixture.Lines2 = LineCount - fixture.Lines1;
    // LeagueTable only compares the two sides' points to find the winner, so the line counts serve
    // as points.
    fixture.Points1 = fixture.Lines1;
    fixture.Points2 = fixture.Lines2;
  }
}

const FeatureRegistration SeasonResultsFeature(
    {.Name = "season results",
     .Commands = {{"addseasonpoints", "Gives season points", {"count"}, AddSeasonPoints},
                  {"endseason", "Ends the season in a few seconds", {"[seconds]"}, EndSeasonSoon},
                  {"winleague", "Makes your guild win the season's battles so far", {}, WinLeague}},
     .OnActivity = CountForSeason});

}  // namespace

}  // namespace Server
