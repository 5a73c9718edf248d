/*
 * Runs a timed battle between two guilds over a row of lines and turns the outcome into points,
 * gifts and pushed updates. BeginBattle gives the lines their owners. PlayBattle then moves time
 * forward, lets bots attack and closes the lines in order; closing the last one either opens an
 * additional line or pays out the gifts. The size of Results is the index of the line to close
 * next, so it tells how far a battle has come. AssignLines and ReleaseLines adjust ownership when
 * guild members come and go, and PushToWatchers numbers each change it sends.
 */
#include "server/features/battle/Battles.h"

#include <algorithm>
#include <cmath>

#include "server/features/cooking/Cooking.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/seasons/Seasons.h"
#include "server/features/tournaments/Tournaments.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

// Late lines weigh more: the ten values add up to 24, and the last two alone give 9 of them.
constexpr Int PointsByLine[LineCount] = {1, 1, 1, 2, 2, 2, 3, 3, 4, 5};
constexpr Int OwnersPerSide = 2;  // on each line

// Counts for one side, since both guilds have their fighters in the same vector and OwnersPerSide
// limits each guild separately.
Int CountOwners(const std::vector<Fighter>& line, Int side) {
  return std::ranges::count_if(line, [&](const Fighter& fighter) { return fighter.Side == side && fighter.Owner; });
}

// A fighter whose Side is not 1 counts towards the second score.
std::pair<Int, Int> LineScores(const std::vector<Fighter>& line) {
  std::pair<Int, Int> scores{0, 0};
  for (const auto& fighter : line) (fighter.Side == 1 ? scores.first : scores.second) += fighter.Score;
  return scores;
}

// Real players own a line before bots do.
void AssignFighters(Game& game, Battle& battle, Int guildId, Int side) {
  auto guild = game.FindGuild(guildId);
  if (!guild) return;
  auto members = guild->Members;
  // The order depends on the world seed and the battle id, not on the shared game.Random, so
  // drawing it leaves that generator untouched.
  Random random(game.World.Seed + static_cast<std::uint64_t>(battle.Id), "lines");
  random.Shuffle(members);
  // Stable, so that the shuffled order survives within the real players and within the bots.
  std::ranges::stable_partition(members, [&](Int member) { return !game.PlayerOf(member).IsBot(); });
  members.resize(std::min(members.size(), static_cast<std::size_t>(OwnersPerSide * LineCount)));
  for (std::size_t at = 0; at < members.size(); ++at)
    battle.Lines[at % LineCount].push_back({.Player = members[at], .Side = side, .Owner = true});
}

// A full reward takes this many attacks. Without any, a player gets a small share.
constexpr Int AttacksForReward = 30;
// Also the lower limit for those who attacked a little: 2 attacks of 30 would be 0.07 and still
// give 0.2.
constexpr double SmallestShare = 0.2;

// Collects the rewards by reason in details and then adds them up for the totals of the gift. It
// needs the final points of the battle, so it runs after the last line is closed.
Json BattleGift(Game& game, const Battle& battle, const Player& player, Int guild, bool victory,
                const Fighter& champion, const Fighter& tank) {
  Int own = 0, broken = 0;
  bool hasRolled = false;
  for (const auto& line : battle.Lines)
    for (const auto& fighter : line)
      if (fighter.Player == player.Id)
        own += fighter.Score, broken += fighter.ShieldsBroken, hasRolled |= fighter.HasRolled;
  // Effort compares the score with 30 attacks at the player's present level. If AttackPower is 10,
  // a score of 150 gives 150 / 300 = 0.5, so earned(50) is 25 and earned(5) is 2.5, rounded up to
  // 3.
  const double effort = static_cast<double>(own) / static_cast<double>(AttacksForReward * AttackPower(player.Level));
  const auto earned = [share = std::clamp(effort, SmallestShare, 1.0)](Int most) {
    return static_cast<Int>(std::lround(share * static_cast<double>(most)));
  };
  // The reward entry stays an empty object without a victory, so the lookups of items further down
  // fall back to empty arrays.
  Json details = {{"Battle", {{"xp", earned(50)}, {"en", earned(5)}, {"spass", earned(30)}}}}, won = Json::object();
  if (battle.IsTournament) {
    // The client announces 25 energy for each battle, and 50 for a victory.
    const Int energy = hasRolled ? 25 : 1;
    // Replaces the energy that was scaled by effort: in a tournament it depends just on whether
    // the player has rolled.
    details["Battle"]["en"] = energy;
    if (victory) details["WinBattle"] = {{"xp", earned(80)}, {"en", energy}, {"spass", earned(40)}};
  } else if (victory) {
    // This is a copy, so scaling the counts below leaves the static data as it was.
    won = game.StaticData.Entry("static_divisionbattlerewards", battle.Division).value("rewards", Json::object());
    // Each item is given at least once. With a share of 0.2, a count of 2 gives 0.4, which rounds
    // to 0 and is raised to 1.
    if (won.contains("items_amount"))
      for (Json& count : won["items_amount"]) count = std::max<Int>(1, earned(count));
    details["WinBattle"] = {{"xp", earned(80)}, {"en", earned(5)}, {"spass", earned(20)}};
    details["Division"] = {{"en", earned(won.value("en", Int{0}))}, {"spass", earned(won.value("spass_pts", Int{0}))}};
  }
  // These extras are fixed and not scaled by effort. The same player can get both.
  if (champion.Player == player.Id) details["Champion"] = {{"xp", 20}, {"en", 5}, {"spass", 10}};
  if (tank.Player == player.Id) details["Tank"] = {{"xp", 20}, {"en", 5}, {"spass", 10}};
  for (const auto& line : battle.Lines) {
    // Ranks the player among both sides of the line. Equal scores share a place, because just the
    // higher ones are counted.
    const auto own = std::ranges::find(line, player.Id, &Fighter::Player);
    if (own == line.end() || own->Score == 0) continue;
    const auto better = std::ranges::count_if(line, [&](const Fighter& one) { return one.Score > own->Score; });
    // One or two better fighters both lead to the second key. A key is set and not added to, so
    // first place on four lines still gives 10 xp once; first on one and second on another give
    // 20.
    if (better < 3) details[better == 0 ? "Line1st" : "Line2nd"] = {{"xp", 10}};
  }
  // A part without the key counts as 0, as the line places have xp alone.
  auto all = [&](const char* key) {
    Int sum = 0;
    for (const auto& part : details) sum += part.value(key, Int{0});
    return sum;
  };
  // SendBattleGift relies on two of these fields: battle_id to find the battle of an earlier gift,
  // and cnt2, the energy, to compare the two.
  Json gift = {{"layout", battle.IsTournament ? "BattleTournament" : "Battle"},
               {"type", "Xp"},
               {"cnt", all("xp")},
               {"type2", "Energy"},
               {"cnt2", all("en")},
               {"type3", "SeasonPassPoints"},
               {"cnt3", all("spass")},
               {"items", won.value("items", Json::array())},
               {"items_amount", won.value("items_amount", Json::array())},
               {"g1", battle.Guild1},
               {"g2", battle.Guild2},
               {"r1", battle.Points1},
               {"r2", battle.Points2},
               {"pg", guild},
               {"season_day", battle.Day},
               {"battle_id", battle.Id},
               {"champion_id", champion.Player},
               {"champion_sc", champion.Score},
               {"champion_guild_id", champion.Side == 1 ? battle.Guild1 : battle.Guild2},
               {"tank_id", tank.Player},
               {"tank_sc", tank.ShieldsBroken},
               {"tank_guild_id", tank.Side == 1 ? battle.Guild1 : battle.Guild2},
               {"own_sc", own},
               {"own_shc", broken},
               {"side1", "Left"},
               {"side2", "Right"},
               {"details", details}};
  if (battle.IsTournament) AddMatchToGift(game, battle, guild, gift);
  return gift;
}

// What each player has done on all lines, by player id.
std::map<Int, Fighter> TotalsOfFighters(const Battle& battle) {
  std::map<Int, Fighter> totals;
  for (const auto& line : battle.Lines)
    for (const auto& fighter : line) {
      // The first entry of a player creates the total with its side, and later entries find it and
      // add to it.
      auto& total =
          totals.try_emplace(fighter.Player, Fighter{.Player = fighter.Player, .Side = fighter.Side}).first->second;
      if (fighter.Score > 0) total.Side = fighter.Side;  // an entry without a score follows the player
      total.Score += fighter.Score;
      total.HasRolled = total.HasRolled || fighter.HasRolled;
      total.ShieldsBroken += fighter.ShieldsBroken;
      // Keeps the time of the latest broken shield, which is when the player reached the total
      // count. EndBattle uses it to settle ties.
      total.ShieldsBrokenAt = std::max(total.ShieldsBrokenAt, fighter.ShieldsBrokenAt);
    }
  return totals;
}

// Players who change guild can fight in several battles at the same time. They get the best reward.
void SendBattleGift(Game& game, const Battle& battle, Player& player, Json gift, Int daysToLast) {
  auto& gifts = GiftsOf(player);
  // A gift competes with this one if its battle started at the same time and is of the same kind.
  // Gifts without a battle, or with one that is no longer in the world, stay out of it.
  const auto other = std::ranges::find_if(gifts, [&](const auto& entry) {
    const auto found = game.World.Battles.find(entry.second.value("battle_id", Int{0}));
    return found != game.World.Battles.end() && found->second.Start == battle.Start &&
           found->second.IsTournament == battle.IsTournament;
  });
  if (other != gifts.end()) {
    // On equal energy the earlier gift stays. With 12 waiting, a new gift of 12 is dropped, while
    // one of 13 replaces it.
    if (other->second["cnt2"] >= gift["cnt2"]) return;  // the energy
    gifts.erase(other);
  }
  SendGift(game, player, std::move(gift), daysToLast);
}

// Finds the two best fighters first, because the gift of each player names them, and then rewards
// the players one by one.
void EndBattle(Game& game, Battle& battle) {
  // The battle may be played later than it ended, so activities are reported with a time that
  // still lies within it.
  const Int end = BattleEnd(battle) - 1;  // its last second
  const std::map<Int, Fighter> totals = TotalsOfFighters(battle);
  Fighter champion, tank;
  for (const auto& [id, total] : totals) {
    // The map runs in order of player id, so on equal scores the lower id stays champion.
    if (total.Score > champion.Score) champion = total;
    // With equally many broken shields, whoever reached that number first wins: 4 by second 900
    // beats 4 by second 1000.
    const bool isEarlier = total.ShieldsBroken == tank.ShieldsBroken && total.ShieldsBrokenAt < tank.ShieldsBrokenAt;
    if (total.ShieldsBroken > tank.ShieldsBroken || isEarlier) tank = total;
  }
  if (auto best = game.FindPlayer(champion.Player)) ReportActivity(game, *best, "champion", 1, end);
  if (auto best = game.FindPlayer(tank.Player)) ReportActivity(game, *best, "spearhead", 1, end);
  for (const auto& [id, total] : totals) {
    Player* player = game.FindPlayer(id);
    const Int guild = total.Side == 1 ? battle.Guild1 : battle.Guild2;
    // Someone who has left the guild is still rewarded after having rolled for it. A member who
    // did not roll gets the small share.
    if (!player || player->IsBot() || (player->Guild != guild && !total.HasRolled)) continue;
    if (total.HasRolled && !battle.IsTournament) CountBattleFor(*player, guild);
    // Equal points are a victory for neither side.
    const bool won = total.Side == 1 ? battle.Points1 > battle.Points2 : battle.Points2 > battle.Points1;
    const Int daysToLast = total.HasRolled ? 30 : 7;  // what others have won would pile up while the player is away
    SendBattleGift(game, battle, *player, BattleGift(game, battle, *player, guild, won, champion, tank), daysToLast);
    const char* victory = IsBetweenCountries(game, battle) ? "win country battle" : "win guild battle";
    if (won && total.HasRolled) ReportActivity(game, *player, victory, 1, end);
  }
}

// The best of each guild own the additional line.
void BeginOvertime(Game& game, Battle& battle) {
  // Sorted by score over both guilds; the stable sort keeps the lower id first among equals. The
  // loop then takes fighters from the top until a side has its two owners.
  std::vector<Fighter> best;
  for (const auto& [id, total] : TotalsOfFighters(battle)) best.push_back(total);
  std::ranges::stable_sort(best, std::greater(), &Fighter::Score);
  // Adding the line also moves BattleEnd, which is derived from the number of lines. With lines of
  // 600 seconds, ten become eleven and the end moves from 6000 to 6600 seconds after the start.
  auto& line = battle.Lines.emplace_back();
  for (const auto& fighter : best)
    if (CountOwners(line, fighter.Side) < OwnersPerSide)
      line.push_back({.Player = fighter.Player, .Side = fighter.Side, .Owner = true});
  // Lines count from 0, so LineCount is the index of the additional line.
  PushToWatchers(game, battle,
                 {{"linescnt", battle.Lines.size()},
                  {"endts", BattleEnd(battle)},
                  {"fighters", {{std::to_string(LineCount), LineView(game, battle, LineCount)}}}});
}

// Must run after the bots have played up to the end of the line, since the scores are final here.
void CloseLine(Game& game, Battle& battle) {
  auto line = static_cast<Int>(battle.Results.size());
  auto [score1, score2] = LineScores(battle.Lines[static_cast<std::size_t>(line)]);
  Int points = LinePoints(line);
  const Int end = LineStart(battle, line + 1) - 1;  // its last second
  if (score1 > score2) battle.Points1 += points;
  if (score2 > score1) battle.Points2 += points;
  // The sign names the winner: a line worth 5 is stored as 5 for side 1, -5 for side 2 and 0 for a
  // draw. The new entry also moves the battle on to the next line.
  battle.Results.push_back(score1 == score2 ? 0 : score1 > score2 ? points : -points);
  battle.LastSum1 = score1;
  battle.LastSum2 = score2;
  // Credits those on the winning side who rolled, and bots regardless. At 20 to 35, score1 >
  // score2 is false, which matches the fighters whose Side is not 1.
  for (const auto& fighter : battle.Lines[static_cast<std::size_t>(line)])
    if (auto player = game.FindPlayer(fighter.Player); player && (fighter.HasRolled || player->IsBot()) &&
                                                       score1 != score2 && (fighter.Side == 1) == (score1 > score2)) {
      ReportActivity(game, *player, "win line", 1, end);
      ReportActivity(game, *player, "line points", points, end);
      if (!player->IsBot()) PushPlayer(game, *player);
    }
  // The bonuses go along because they follow from the points that have just changed.
  PushToWatchers(game, battle,
                 {{"finline", battle.Results.size()},
                  {"line_res", battle.Results},
                  {"bon1", AttackBonus(battle, 1)},
                  {"bon2", AttackBonus(battle, 2)},
                  {"r1", battle.Points1},
                  {"r2", battle.Points2},
                  {"sum1", score1},
                  {"sum2", score2}});
  if (line + 1 < std::ssize(battle.Lines)) return;
  // The test against LineCount allows one additional line at most: after it, line + 1 is LineCount
  // + 1, and the battle ends even if it is still a draw.
  if (battle.HasOvertime && line + 1 == LineCount && battle.Points1 == battle.Points2) {
    BeginOvertime(game, battle);
  } else {
    EndBattle(game, battle);
  }
}

}  // namespace

// A score decides this, not a roll: an entry without one can still change sides.
bool HasFoughtForOthers(const Battle& battle, const Player& player, Int side) {
  const auto isForOthers = [&](const Fighter& fighter) {
    return fighter.Player == player.Id && fighter.Side != side && fighter.Score > 0;
  };
  return std::ranges::any_of(battle.Lines, [&](const auto& line) { return std::ranges::any_of(line, isForOthers); });
}

// The additional line lies past the table and is worth 1 point, enough to break a draw.
Int LinePoints(Int line) {
  return line >= 0 && line < LineCount ? PointsByLine[line] : 1;
}
Json AllLinePoints() {
  return PointsByLine;
}
Int LineStart(const Battle& battle, Int line) {
  return battle.Start + line * battle.LineSeconds;
}
// Exclusive: this second no longer belongs to the battle.
Int BattleEnd(const Battle& battle) {
  return LineStart(battle, std::ssize(battle.Lines));
}

// Checks the clock too, because a line can have run out before PlayBattle has closed it.
bool IsLineOver(const Battle& battle, Int line, Int now) {
  return line < static_cast<Int>(battle.Results.size()) || now >= LineStart(battle, line + 1);
}

// The penalty covers at most the last quarter of a line. If the setting is 300 and a line has 600
// seconds, it begins 150 seconds before the end. A negative setting counts as 0.
Int PenaltyStart(const Game& game, const Battle& battle, Int line) {
  // Like the client, leaves time to roll on a short line.
  Int seconds = std::min(game.StaticData.Setting("penalty_seconds_before_end", 0).get<Int>(), battle.LineSeconds / 4);
  return LineStart(battle, line + 1) - std::max<Int>(0, seconds);
}

// Returns 0 for a guild that does not take part. Guild 0 is ruled out first so that it cannot
// match a battle with an id of 0 on one side.
Int SideOf(const Battle& battle, Int guild) {
  if (guild == 0) return 0;
  return guild == battle.Guild1 ? 1 : guild == battle.Guild2 ? 2 : 0;
}

// Helps the side that trails: at 4 to 10 points, side 1 is 6 behind and gets 1.25, while side 2
// gets 1. A gap of 3 to 5 gives 1.1.
double AttackBonus(const Battle& battle, Int side) {
  Int behind = side == 1 ? battle.Points2 - battle.Points1 : battle.Points1 - battle.Points2;
  return behind >= 6 ? 1.25 : behind >= 3 ? 1.1 : 1;
}

Battle& BattleOf(Game& game, Int id) {
  auto found = game.World.Battles.find(id);
  if (found == game.World.Battles.end()) throw Refusal("{{T_BATTLE_OVER}}");
  return found->second;
}

// Overwrites the whole battle, results and lines included. Fields not listed here, such as
// IsTournament, HasOvertime and Event, return to their defaults, so a caller that needs them has
// to set them afterwards.
Battle& BeginBattle(Game& game, const Fixture& fixture, Int lineSeconds) {
  // Creates an entry if there is none, which the Id of 0 reveals on the next line. For a known
  // battle the change numbers go on: after 7 it starts at 8.
  Battle& battle = game.World.Battles[fixture.Battle];
  const Int firstChange = battle.Id == 0 ? 0 : battle.Changes + 1;  // an announced battle begins anew
  battle = {.Id = fixture.Battle,
            .Guild1 = fixture.Guild1,
            .Guild2 = fixture.Guild2,
            .Division = fixture.Division,
            .Day = fixture.Day,
            .Start = fixture.Start,
            .LineSeconds = lineSeconds,
            .Changes = firstChange,
            .FirstChange = firstChange};
  battle.Lines.resize(LineCount);
  battle.PlayedTo = battle.Start;
  // Needs the id and guilds set above and the resized lines, because it writes to them by index.
  AssignFighters(game, battle, battle.Guild1, 1);
  AssignFighters(game, battle, battle.Guild2, 2);
  return battle;
}

void PlayBattle(Game& game, Battle& battle, Int until) {
  if (until < battle.Start) return;
  // The size is read again each time, since CloseLine may have added a line.
  while (battle.Results.size() < battle.Lines.size()) {
    Int line = std::ssize(battle.Results), end = LineStart(battle, line + 1);
    PlayBots(game, battle, line, std::min(until, end));
    // At exactly the end of the line it goes on and closes it.
    if (until < end) return;
    CloseLine(game, battle);
  }
}

// Adds an entry without ownership if the player has none on this line. That can move the vector,
// so references and iterators into the line must not be used after the call.
Fighter& FighterOf(Battle& battle, Int line, const Player& player) {
  auto& fighters = battle.Lines[static_cast<std::size_t>(line)];
  auto found = std::ranges::find(fighters, player.Id, &Fighter::Player);
  if (found != fighters.end()) return *found;
  return fighters.emplace_back(Fighter{.Player = player.Id, .Side = SideOf(battle, player.Guild)});
}

namespace {

// For a player who has moved to the other guild without having attacked.
void ChangeSide(Game& game, Battle& battle, const Player& player, Int side) {
  for (Int line = 0; line < std::ssize(battle.Lines); ++line)
    for (Fighter& fighter : battle.Lines[static_cast<std::size_t>(line)]) {
      // Entries with a score stay with the side they were earned for.
      if (fighter.Player != player.Id || fighter.Side == side || fighter.Score > 0) continue;
      fighter.Side = side;
      Json changed = Json::array({FighterView(game, fighter)});
      PushToWatchers(game, battle, {{"fighters", {{std::to_string(line), std::move(changed)}}}});
    }
}

}  // namespace

// Gives the player one line in each battle of the present guild, so the new guild must be set
// before the call.
void AssignLines(Game& game, const Player& player) {
  Int now = game.Now();
  for (auto& [id, battle] : game.World.Battles) {
    Int side = SideOf(battle, player.Guild), best = -1, fewest = OwnersPerSide;
    if (side == 0) continue;
    ChangeSide(game, battle, player, side);
    if (HasFoughtForOthers(battle, player, side)) continue;
    // Near its end a line is no longer given away. Lines follow each other in time, so the loop
    // below can stop at the first one that is not open.
    const auto isOpen = [&](Int line) {
      return line >= 0 && !IsLineOver(battle, line, now) && now < PenaltyStart(game, battle, line);
    };
    for (Int line = std::ssize(battle.Lines) - 1; isOpen(line); --line) {
      Int owners = CountOwners(battle.Lines[static_cast<std::size_t>(line)], side);
      if (owners <= fewest) std::tie(best, fewest) = std::pair(line, owners);
    }
    if (best < 0) continue;
    Json changed = Json::array();
    auto& fighters = battle.Lines[static_cast<std::size_t>(best)];
    if (fewest == OwnersPerSide) {  // take the place of a bot
      auto bot = std::ranges::find_if(fighters, [&](const Fighter& fighter) {
        return fighter.Side == side && fighter.Owner && game.PlayerOf(fighter.Player).IsBot();
      });
      // With real players in both places, the player gets no line here.
      if (bot == fighters.end()) continue;
      bot->Owner = false;
      // The bot keeps its entry and score. Its view is taken before FighterOf, which may move the
      // entries.
      changed.push_back(FighterView(game, *bot));
    }
    Fighter& fighter = FighterOf(battle, best, player);
    fighter.Owner = true;
    changed.push_back(FighterView(game, fighter));
    PushToWatchers(game, battle, {{"fighters", {{std::to_string(best), std::move(changed)}}}});
  }
}

namespace {

// Makes another member the owner of a line that its last owner leaves. Returns null if there is nobody.
Fighter* FindHeir(Game& game, Battle& battle, Int line, const Player& leaver) {
  const Int side = SideOf(battle, leaver.Guild);
  const auto& fighters = battle.Lines[static_cast<std::size_t>(line)];
  const auto guild = game.FindGuild(leaver.Guild);
  // The leaver must have given up ownership before this, or would be counted here and block the
  // search.
  if (!guild || CountOwners(fighters, side) > 0) return nullptr;
  for (const Int member : guild->Members) {
    const auto fighter = std::ranges::find(fighters, member, &Fighter::Player);
    // Passes over members whose entry on this line belongs to the other side, as they cannot own
    // it for this guild.
    if (member == leaver.Id || (fighter != fighters.end() && fighter->Side != side)) continue;
    Fighter& heir = FighterOf(battle, line, game.PlayerOf(member));
    heir.Owner = true;
    return &heir;
  }
  return nullptr;
}

}  // namespace

// Has to run while player.Guild is still the guild being left: both the side and the heirs are
// looked up through it.
void ReleaseLines(Game& game, const Player& player) {
  for (auto& [id, battle] : game.World.Battles) {
    if (SideOf(battle, player.Guild) == 0) continue;
    // Goes backwards from the last line and stops at the first that is over, so the owners of
    // finished lines stay as they were.
    for (Int line = std::ssize(battle.Lines) - 1; line >= 0 && !IsLineOver(battle, line, game.Now()); --line) {
      auto& fighters = battle.Lines[static_cast<std::size_t>(line)];
      const auto left = std::ranges::find_if(
          fighters, [&](const Fighter& fighter) { return fighter.Player == player.Id && fighter.Owner; });
      if (left == fighters.end()) continue;
      left->Owner = false;
      // Taken before looking for an heir, since that can add an entry and make this iterator
      // invalid.
      Json changed = Json::array({FighterView(game, *left)});
      if (const Fighter* heir = FindHeir(game, battle, line, player)) changed.push_back(FighterView(game, *heir));
      PushToWatchers(game, battle, {{"fighters", {{std::to_string(line), std::move(changed)}}}});
    }
  }
}

// Sends the player's entries again in each battle, whatever the side, so that watchers see current
// details such as the name or skin.
void PushFighterEntries(Game& game, const Player& player, Int except) {
  for (auto& [id, battle] : game.World.Battles)
    for (Int line = 0; line < std::ssize(battle.Lines); ++line)
      for (const Fighter& fighter : battle.Lines[static_cast<std::size_t>(line)]) {
        if (fighter.Player != player.Id) continue;
        Json changed = Json::array({FighterView(game, fighter)});
        PushToWatchers(game, battle, {{"fighters", {{std::to_string(line), std::move(changed)}}}}, except);
      }
}

Int LineForAttackPoints(Game& game, const Battle& battle, const Player& player) {
  Int now = game.Now(), open = -1;
  if (now < battle.Start) throw Refusal("The battle has not begun");
  for (Int line = std::ssize(battle.Lines) - 1; line >= 0 && !IsLineOver(battle, line, now); --line) {
    open = line;
    for (const auto& fighter : battle.Lines[static_cast<std::size_t>(line)])
      if (fighter.Player == player.Id && fighter.Owner) return line;
  }
  if (open < 0) throw Refusal("{{T_BATTLE_OVER}}");
  return open;
}

// Owners and others are equally likely. Returns 0 if the other side has nobody on the line.
Int RandomOpponent(Game& game, const Battle& battle, Int line, const Fighter& attacker) {
  std::vector<Int> others;
  for (const auto& fighter : battle.Lines[static_cast<std::size_t>(line)])
    if (fighter.Side != attacker.Side) others.push_back(fighter.Player);
  return others.empty() ? 0 : game.Random.Pick(others);
}

// A shield costs the attacker half the points, rounded down: 25 becomes 12. The broken shield is
// counted for both players, and its time is kept for the tie rule in EndBattle.
Crit ApplyCrit(Game& game, Fighter& attacker, Player& opponent, Int power) {
  Crit crit{.Score = power, .Blocked = opponent.Shields > 0};
  if (crit.Blocked) {
    --opponent.Shields;
    ++opponent.ShieldsBroken;
    ++attacker.ShieldsBroken;
    attacker.ShieldsBrokenAt = game.Now();
    crit.Score /= 2;
    SendGift(game, opponent, {{"layout", "ShieldLost"}, {"type", "ShLost"}, {"cnt", 1}, {"sender", attacker.Player}},
             1);
    game.MarkChanged(opponent.Id);
  }
  attacker.Score += crit.Score;
  return crit;
}

Json FighterView(Game& game, const Fighter& fighter) {
  // A player who no longer exists still has an entry, with an empty name and without country, skin
  // and frame.
  auto player = game.FindPlayer(fighter.Player);
  Json view = {{"id", fighter.Player},
               {"nm", player ? player->Name : ""},
               {"sc", fighter.Score},
               {"tm", fighter.Side},
               {"ow", fighter.Owner ? 1 : 0}};
  if (player) view.update({{"cc", player->Country}, {"skin", player->Skin}, {"frame", player->Frame}});
  if (fighter.ShieldsBroken > 0) {
    view["shc"] = fighter.ShieldsBroken;
    view["shc_ts"] = fighter.ShieldsBrokenAt;
  }
  if (fighter.Recipe != 0) view["rcp"] = fighter.Recipe;
  return view;
}

// The state of the battle without its fighters. WholeBattle starts from this and adds them.
Json BattleSummary(const Battle& battle) {
  return {{"typ", battle.IsTournament ? "tournament" : "battle"},
          {"guild1", battle.Guild1},
          {"guild2", battle.Guild2},
          {"side1", "Left"},
          {"side2", "Right"},
          {"livets", battle.Start},
          {"endts", BattleEnd(battle)},
          {"linesec", battle.LineSeconds},
          {"eid", battle.Event},
          {"linescnt", battle.Lines.size()},
          {"finline", battle.Results.size()},
          {"line_res", battle.Results},
          {"r1", battle.Points1},
          {"r2", battle.Points2},
          {"sum1", battle.LastSum1},
          {"sum2", battle.LastSum2},
          {"bon1", AttackBonus(battle, 1)},
          {"bon2", AttackBonus(battle, 2)},
          {"sday", battle.Day},
          {"msgidx", battle.Changes}};
}

Json LineView(Game& game, const Battle& battle, Int line) {
  Json fighters = Json::array();
  for (const auto& fighter : battle.Lines[static_cast<std::size_t>(line)])
    fighters.push_back(FighterView(game, fighter));
  return fighters;
}

Json WholeBattle(Game& game, const Battle& battle) {
  Json view = BattleSummary(battle);
  if (auto observers = game.Observers.find(battle.Id); observers != game.Observers.end())
    view["obs"] = observers->second.size();
  view["btags"] = LineTags(game, battle);
  // Lines are keyed by their index as text, the same form the pushed changes use.
  for (Int line = 0; line < std::ssize(battle.Lines); ++line)
    view["fighters"][std::to_string(line)] = LineView(game, battle, line);
  return view;
}

// The guilds are added either way, but their members just for a whole battle.
void AddBattle(Game& game, const Battle& battle, bool whole, Json& answer) {
  answer["battle_log"][std::to_string(battle.Id)] = whole ? WholeBattle(game, battle) : BattleSummary(battle);
  for (Int id : {battle.Guild1, battle.Guild2}) {
    AddGuildSummary(game, id, answer);
    if (auto guild = game.FindGuild(id); guild && whole)
      for (Int member : guild->Members) AddPlayerSummary(game, member, answer);
  }
}

bool AddAnyBattle(Game& game, Int id, bool whole, Json& answer) {
  if (auto battle = game.World.Battles.find(id); battle != game.World.Battles.end()) {
    AddBattle(game, battle->second, whole, answer);
    return true;
  }
  // Asks the features in turn for battles that are not in the world. A null answer means the
  // feature does not have it, and the first other answer is used.
  for (const auto& feature : Features()) {
    Json battle = feature.FindBattle ? feature.FindBattle(game, id) : Json();
    if (battle.is_null()) continue;
    answer["battle_log"][std::to_string(id)] = std::move(battle);
    return true;
  }
  return false;
}

std::vector<Int> Watchers(Game& game, const Battle& battle) {
  auto online = game.OnlinePlayers();
  // Keeps online players who belong to one of the two guilds or observe the battle.
  std::erase_if(online, [&](Int id) {
    auto player = game.FindPlayer(id);
    return !player || (SideOf(battle, player->Guild) == 0 && !game.Observers[battle.Id].contains(id));
  });
  return online;
}

void PushToWatchers(Game& game, Battle& battle, Json changes, Int except) {
  // Counted up before sending, so each push has a number one higher than the last, even if nobody
  // is online.
  changes["msgidx"] = ++battle.Changes;
  Json message = {{"battle_log", {{std::to_string(battle.Id), std::move(changes)}}}};
  game.Push(Watchers(game, battle), message, except);
}

// The caller gets the change in the answer instead of a push.
void PublishFighter(Call& call, Battle& battle, Int line, const Fighter& fighter, Json changes) {
  changes["fighters"][std::to_string(line)].push_back(FighterView(call.Game, fighter));
  PushToWatchers(call.Game, battle, changes, call.Me.Id);
  // The push numbered its own copy, so the number is set here again; it has to be read after the
  // push to match what the others received.
  changes["msgidx"] = battle.Changes;
  call.Answer["battle_log"][std::to_string(battle.Id)] = std::move(changes);
}

}  // namespace Server
