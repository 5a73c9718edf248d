/*
 * Answers questions about a battle that do not depend on how its type schedules lines; subclasses
 * supply ids, sides and times through virtual methods. The first query on a line splits its
 * fighters by guild, sorts them and keeps the result, which later queries read until OnUpdate
 * drops it. Cached lists stay in guild order, and left or right is decided only when a result is
 * returned, so a change of side needs no rebuild.
 */
#include "game/model/battle/BattleActionsBase.h"

#include "game/model/DataProvider.h"
#include "game/model/Live.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/model/session/Setup.h"

namespace Zemlo {

namespace {

// Owners first, then by descending score. Fighters without a score come last.
bool IsShownBefore(const std::shared_ptr<FighterLog>& a, const std::shared_ptr<FighterLog>& b) {
  // Tuples compare from left to right, so an owner with 5 points comes before another fighter with
  // 900, and a sent score of 0 comes before a score that was not sent.
  const auto rank = [](const FighterLog& fighter) {
    return std::tuple(fighter.LineOwner.Value(), fighter.Score.IsSent(), fighter.Score.Value());
  };
  // The comparison must stay strict, because sorting requires that equal fighters are not placed
  // before each other.
  return rank(*a) > rank(*b);
}

}  // namespace

void BattleActionsBase::OnUpdate() {
  // The three caches are dropped together since all of them point to fighter records of the old
  // data. References returned by PreloadCache end here too.
  _lines.clear();
  _allLines.reset();
  _fightersById.clear();
}

// --- teams and sides

std::int64_t BattleActionsBase::GetPlayerTeamId() {
  return MyGuildId();
}

std::optional<bool> BattleActionsBase::IsHomeSide(std::int64_t teamId) {
  // Guild1Side and Guild2Side are in server order, so the id is compared without `checkSides`. An
  // id other than that of team 1 is taken as guild 2.
  const auto& side = teamId == GetTeam1Id(false) ? Battle.Guild1Side : Battle.Guild2Side;
  if (!side.IsSent()) return {};
  return side.Value() == BattleGuildSide::Left;
}

bool BattleActionsBase::ShouldSwapSide() {
  const bool isLeft = GetTeam2Side() == BattleGuildSide::Left;
  // If the server sent both sides, they decide alone. Otherwise it is also a reason to swap that
  // the player's team is the second one.
  if (Battle.Guild1Side.IsSent() && Battle.Guild2Side.IsSent()) return isLeft;
  return isLeft || GetPlayerTeamId() == GetTeam2Id(true);
}

BattleTeams BattleActionsBase::GetBattleTeams() {
  return {Team::OfGuild(GetTeam1Id(true)), Team::OfGuild(GetTeam2Id(true)), IsMyBattle() ? GetPlayerTeamId() : 0};
}

// The callback runs before this method returns. A guild that is not found counts as power 0.
void BattleActionsBase::GetTeamPowers(std::function<void(std::int64_t left, std::int64_t right)> onFinish) {
  if (!onFinish) return;
  const auto left = FindGuild(GetTeam1Id(true));
  const auto right = FindGuild(GetTeam2Id(true));
  onFinish(left ? left->Power.Value() : 0, right ? right->Power.Value() : 0);
}

std::unique_ptr<ChatConfig> BattleActionsBase::GetChatConfigToShareInfo() {
  return std::make_unique<MyChatConfig>();
}

// --- fighters

const BattleActionsBase::Line& BattleActionsBase::PreloadCache(std::int32_t lineIndex, bool clearCache) {
  const auto found = _lines.find(lineIndex);
  if (found != _lines.end() && !clearCache) return found->second;
  // The entry is stored even if the line has no data, so the returned reference is valid and
  // points to empty lists. Adding other lines to a std::map does not move it, but a rebuild of the
  // same line changes what it shows.
  Line& line = _lines[lineIndex] = {};
  const auto fighters = GetOrDefault(Battle.Lines, lineIndex);
  if (!fighters) return line;
  for (const auto& [id, fighter] : fighters->Value()) {
    if (!fighter) continue;
    // Any team number other than 1 counts as guild 2, and IsOnLeft must use the same rule.
    const int guild = fighter->Team.Value() == 1 ? 0 : 1;
    line.All[guild].push_back(fighter);
    _fightersById[fighter->GetId()] = fighter;
    const bool canCompare = line.Best && line.Best->Score.IsSent() && fighter->Score.IsSent();
    // Equal scores do not replace the current best, so 50, 80, 80 leaves the second fighter.
    if (!line.Best || (canCompare && fighter->Score.Value() > line.Best->Score.Value())) line.Best = fighter;
  }
  for (int guild : {0, 1}) {
    // Sorting comes before the split below, so that owners and others inherit the order.
    std::ranges::stable_sort(line.All[guild], IsShownBefore);
    for (const Fighter& fighter : line.All[guild]) {
      (fighter->IsLineOwner() ? line.Owners : line.Others)[guild].push_back(fighter);
    }
  }
  return line;
}

BattleActionsBase::Teams BattleActionsBase::GetTeams(std::int32_t lineIndex, bool clearCache) {
  const Line& line = PreloadCache(lineIndex, clearCache);
  // If guild 2 is on the left, this is 1: Team1 is then filled from index 1 and Team2 from index
  // 0.
  const int left = Left();
  return {line.All[left], line.All[1 - left]};
}

BattleActionsBase::Teams BattleActionsBase::GetTeams(bool clearCache) {
  if (!_allLines || clearCache) {
    _allLines.emplace();
    // A player may have a record on several lines. Only the first one met is kept, so the scores
    // in this list belong to one line and are not totals.
    std::set<std::int64_t> seen[2];
    // The local pointer keeps the lines alive during the loop, as GetAllLines may return a new
    // object that nobody else owns.
    const auto lines = GetAllLines();
    for (const auto& [index, fighters] : lines->Value()) {
      const Line& line = PreloadCache(index, clearCache);
      for (int guild : {0, 1}) {
        for (const Fighter& fighter : line.All[guild]) {
          if (!seen[guild].insert(fighter->GetId()).second) continue;
          (guild == 0 ? _allLines->Team1 : _allLines->Team2).push_back(fighter);
        }
      }
    }
  }
  if (Left() == 0) return *_allLines;
  return {_allLines->Team2, _allLines->Team1};
}

BattleActionsBase::LineOwners BattleActionsBase::GetLineOwners(std::int32_t lineIndex) {
  const Line& line = PreloadCache(lineIndex);
  const int left = Left();
  return {{line.Owners[left], line.Owners[1 - left]},
          static_cast<std::int32_t>(line.Others[left].size()),
          static_cast<std::int32_t>(line.Others[1 - left].size())};
}

std::shared_ptr<BattleLines> BattleActionsBase::GetAllLines() const {
  return Battle.Lines ? Battle.Lines : std::make_shared<BattleLines>();
}

BattleActionsBase::Fighter BattleActionsBase::GetFighterAtLine(std::int64_t fighterId, std::int32_t lineIndex) const {
  return GetOrDefault(GetOrDefault(Battle.Lines, lineIndex), fighterId);
}

BattleActionsBase::Fighter BattleActionsBase::GetFighterAtRandomLine(std::int64_t id) {
  if (!Battle.Lines) return nullptr;
  // PreloadCache fills this index too, so the line whose record comes back depends on earlier
  // queries. Use the record for data that is the same on all lines, not for scores.
  if (const auto known = _fightersById.find(id); known != _fightersById.end()) return known->second;
  for (const auto& [index, fighters] : Battle.Lines->Value()) {
    if (Fighter fighter = GetOrDefault(fighters, id)) return _fightersById[id] = fighter;
  }
  return nullptr;
}

// --- scores

BattleActionsBase::Best BattleActionsBase::GetTheBestPlayerOnLine(std::int32_t lineIndex) {
  const Fighter best = PreloadCache(lineIndex).Best;
  return best ? Best{best->GetId(), best->Score.Value()} : Best{};
}

std::int32_t BattleActionsBase::GetPlace(std::int32_t lineIndex, std::int64_t playerId, std::int64_t delayedScore) {
  // Uses GetTeams rather than the cache because some battle types put both guilds in one team.
  const Teams teams = GetTeams(lineIndex);
  for (const FighterList& team : {std::cref(teams.Team1), std::cref(teams.Team2)}) {
    const auto me = std::ranges::find_if(team, [&](const Fighter& fighter) { return fighter->GetId() == playerId; });
    if (me == team.end()) continue;
    // Only the player's own score is lowered, while the list is sorted by full scores. The player
    // can therefore only move down, and the search starts just behind. With 100, 80, 60 and a
    // delay of 30, the first player has 70, passes 80, stops at 60 and gets place 2.
    const std::int64_t myScore = (*me)->Score.Value() - delayedScore;
    auto place = me + 1;
    while (place != team.end() && myScore < (*place)->Score.Value()) ++place;
    return static_cast<std::int32_t>(place - team.begin());
  }
  return 0;
}

std::int32_t BattleActionsBase::GetResultForLine(std::optional<std::int64_t> winningTeam, std::int32_t lineIndex) {
  // The sign names the winner and the size gives the points. With -3, guild 2 gets 3 and guild 1
  // gets 0.
  const std::int32_t result = GetOrDefault(Battle.LineResults, lineIndex);
  const std::int64_t winner = result >= 0 ? GetTeam1Id(false) : GetTeam2Id(false);
  // A winner id of 0 matches nobody, and neither does an empty `winningTeam`.
  return winner != 0 && winner == winningTeam ? std::abs(result) : 0;
}

std::int32_t BattleActionsBase::GetResultForLatestEnded(std::int64_t myTeamId) {
  // Line indexes start at 0, so after 3 finished lines the latest is 2.
  return GetResultForLine(myTeamId, Battle.FinishedLinesCount.Value() - 1);
}

std::shared_ptr<Battle> FindBattle(std::int64_t id) {
  return GetOrDefault(Live().BattleLog, id);
}

std::int32_t PointsForLine(std::int32_t lineIndex) {
  const auto& setup = Live().Setup;
  return setup ? setup->GetLinePoints(lineIndex) : 0;
}

BattleTeams TeamsOf(const std::shared_ptr<Battle>& battle) {
  BattleActionsBase* queries = QueriesOf(battle);
  return queries == nullptr ? BattleTeams() : queries->GetBattleTeams();
}

}  // namespace Zemlo
