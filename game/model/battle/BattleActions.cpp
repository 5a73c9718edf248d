/*
 * Answers questions about a battle's timing, lines, sides and scores from the data that the server
 * has sent. Times are computed from the start of the battle and the length of a line. Scores are
 * kept in guild order and swapped only on the way out, to match the sides on the screen. Totals
 * over all lines are computed once, on first need, and kept until OnUpdate drops them, so OnUpdate
 * must run after each change to the fighters.
 */
#include "game/model/battle/BattleActions.h"

#include "engine/base/Format.h"
#include "engine/math/Saturated.h"
#include "framework/core/FindService.h"
#include "framework/core/Services.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/model/DataProvider.h"
#include "game/model/battle/IPlayersProfiles.h"

namespace Zemlo {

namespace {

// The list must not contain null. The sum stops at the limits of the type instead of overflowing.
std::int64_t SumOfScores(const BattleActionsBase::FighterList& team) {
  std::int64_t sum = 0;
  for (const auto& fighter : team) AddSaturated(sum, fighter->Score.Value());
  return sum;
}

}  // namespace

void BattleActions::OnUpdate() {
  BattleActionsBase::OnUpdate();
  // Ends the life of the references that PreloadCache and the fighter id getters have returned.
  _totals.reset();
}

// --- timing

BattleActionsBase::Span BattleActions::GetLineTimestamps(std::int32_t lineIndex) {
  const std::int64_t duration = Battle.LineDurationSec.Value();
  const std::int64_t start = SaturatedSum(Battle.LiveTimestamp.Value(), SaturatedProduct(lineIndex, duration));
  return {start, SaturatedSum(start, duration)};
}

bool BattleActions::IsLineFinished(std::int32_t lineIndex, std::int64_t now) {
  return lineIndex < Battle.FinishedLinesCount.Value() || now >= GetLineTimestamps(lineIndex).End;
}

bool BattleActions::IsSkirmishModeActive(std::int32_t lineIndex, std::int64_t now) {
  return !IsLineFinished(lineIndex, now) && IsSkirmishModeActive(now);
}

std::optional<std::int64_t> BattleActions::TryGetNextLineEndTimestamp(std::int64_t now) {
  const std::vector<std::int32_t> lines = GetLinesOrder();
  // GetLinesOrder puts the highest line first, so going backwards finds the earliest end. With
  // ends at 1300 and 1600, a time of 1300 gives 1600, because an end must lie after now. Only
  // lines that have been received are considered.
  for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
    if (const std::int64_t end = GetLineTimestamps(*line).End; end > now) return end;
  }
  return {};
}

// --- lines

std::int32_t BattleActions::GetDetailedLinesCount() const {
  return Battle.Lines ? static_cast<std::int32_t>(Battle.Lines->Value().size()) : 0;
}
std::int32_t BattleActions::GetLinesCount() const {
  // More lines may have arrived than were announced: 11 received and 10 announced give 11.
  return std::max(GetDetailedLinesCount(), Battle.LinesCount.Value());
}

std::vector<std::int32_t> BattleActions::GetLinesOrder() const {
  std::vector<std::int32_t> lines;
  if (!Battle.Lines) return lines;
  for (const auto& [line, fighters] : Battle.Lines->Value()) lines.push_back(line);
  std::ranges::sort(lines, std::ranges::greater());
  return lines;
}

bool BattleActions::IsOvertime(std::int32_t regularLinesCount, std::int64_t now) {
  return IsOvertime(regularLinesCount) && GetLineTimestamps(regularLinesCount).Contains(now);
}

// Returns -1 if the player owns no line or no lines have been received.
std::int32_t BattleActions::LineOwnerIndex(std::int64_t playerId) const {
  if (!Battle.Lines) return -1;
  for (const auto& [line, fighters] : Battle.Lines->Value()) {
    if (IsPlayerLine(line, playerId)) return line;
  }
  return -1;
}

bool BattleActions::IsPlayerLine(std::int32_t lineIndex, std::int64_t playerId) const {
  const Fighter fighter = GetFighterAtLine(playerId, lineIndex);
  return fighter && fighter->IsLineOwner();
}

// --- teams and sides

bool BattleActions::IsMyBattle() {
  const std::int64_t mine = GetPlayerTeamId();
  return mine == Battle.Guild1Id.Value() || mine == Battle.Guild2Id.Value();
}

BattleGuildSide BattleActions::GetTeam2Side() {
  StaticData* data = DataProvider::CurrentStaticData();
  const bool hasSides = Battle.Guild1Side.IsSent() && Battle.Guild2Side.IsSent();
  // The server's sides count only if both were sent and the setting is on.
  if (hasSides && data != nullptr && data->GameSettings->ChangeSidesInBattle.Value()) return Battle.Guild2Side.Value();
  // Otherwise the player's own guild stands on the left. In a battle between other guilds, guild 1
  // does.
  return IsMyBattle() && GetPlayerTeamId() == Battle.Guild2Id.Value() ? BattleGuildSide::Left : BattleGuildSide::Right;
}
BattleGuildSide BattleActions::GetTeam1Side() {
  // Derived from the side of team 2, so that the two teams don't end up on the same side.
  return GetTeam2Side() == BattleGuildSide::Left ? BattleGuildSide::Right : BattleGuildSide::Left;
}

std::int64_t BattleActions::GetTeam1Id(bool checkSides) {
  // Between guilds 5 and 8, with Left() at 1, team 1 is 8 if sides are checked and 5 if not.
  return (checkSides && Left() == 1 ? Battle.Guild2Id : Battle.Guild1Id).Value();
}
std::int64_t BattleActions::GetTeam2Id(bool checkSides) {
  return (checkSides && Left() == 1 ? Battle.Guild1Id : Battle.Guild2Id).Value();
}

// --- scores

BattleActionsBase::Score BattleActions::GetLineScore(std::int32_t lineIndex) {
  const bool isLatestFinished =
      Battle.FinishedLinesCount.IsSent() && Battle.FinishedLinesCount.Value() == lineIndex + 1;
  if (isLatestFinished && Battle.ScoreSum1.IsSent() && Battle.ScoreSum2.IsSent()) {
    const Score score = InScreenOrder(Battle.ScoreSum1.Value(), Battle.ScoreSum2.Value());
    Services::Log()->Info(
        Format("line {0} from ScoreSum - scoreTeam1: {1}, scoreTeam2:{2}", lineIndex, score.Team1, score.Team2));
    return score;
  }
  const Line& line = PreloadCache(lineIndex);
  const Score score = InScreenOrder(SumOfScores(line.All[0]), SumOfScores(line.All[1]));
  Services::Log()->Info(Format("line {0} - scoreTeam1: {1}, scoreTeam2: {2}", lineIndex, score.Team1, score.Team2));
  return score;
}

BattleActionsBase::Score BattleActions::GetResult() {
  return InScreenOrder(Battle.TotalScore1.Value(), Battle.TotalScore2.Value());
}

BattleActionsBase::Score BattleActions::InScreenOrder(std::int64_t guild1, std::int64_t guild2) {
  // Takes the values in guild order. With Left() at 1, 30 and 50 become 50 and 30.
  return Left() == 0 ? Score{guild1, guild2} : Score{guild2, guild1};
}

const BattleActions::BattleTotals& BattleActions::PreloadCache() {
  if (_totals) return *_totals;
  // Stored before the check for lines, so that an empty result is kept as well.
  _totals = BattleTotals{};
  if (!Battle.Lines) return *_totals;
  for (const auto& [line, fighters] : Battle.Lines->Value()) {
    if (!fighters) continue;
    for (const auto& [id, fighter] : fighters->Value()) {
      if (!fighter || !fighter->Id.IsSent()) continue;
      const std::int32_t team = fighter->Team.Value();
      // Sets, because a fighter can appear on several lines. Any team other than 1 goes into the
      // second set, and id 0 into neither.
      if (id != 0) _totals->Ids[team == 1 ? 0 : 1].insert(id);
      // In a battle with a positive id, fighters with ids below 1 are dummies: their scores go to
      // their team and they can't become best fighter. In other battles they are counted like
      // players.
      if (Battle.Id >= 1 && id < 1) {
        if (team != 1 && team != 2) continue;
        AddSaturated(_totals->DummiesScore[team - 1], fighter->Score.Value());
        continue;
      }
      Totals& totals = _totals->Fighters[id];
      // Adds up over the lines: 100 on one and 50 on another give 150.
      AddSaturated(totals.Champion, fighter->Score.Value());
      AddSaturated(totals.Tank.Score, fighter->ShieldsCrushed.Value());
      totals.Tank.Timestamp = std::max(totals.Tank.Timestamp, fighter->ShieldCrushedTimestamp.Value());
    }
  }
  return *_totals;
}

BattleActionsBase::Best BattleActions::GetBestChampionScore() {
  Best best;
  for (const auto& [id, totals] : PreloadCache().Fighters) {
    // On a tie the first one in the order of the map stays.
    if (totals.Champion > best.Score) best = {id, totals.Champion};
  }
  return best;
}

BattleActionsBase::Best BattleActions::GetBestTankScore() {
  Best best;
  std::int64_t bestTimestamp = 0;
  for (const auto& [id, totals] : PreloadCache().Fighters) {
    // A tie goes to the fighter whose last shield was crushed earlier. With 5 shields each, one at
    // 150 beats one at 200, whatever their order in the map.
    const bool isEarlier = totals.Tank.Score == best.Score && totals.Tank.Timestamp < bestTimestamp;
    if (totals.Tank.Score <= best.Score && !isEarlier) continue;
    best = {id, totals.Tank.Score};
    bestTimestamp = totals.Tank.Timestamp;
  }
  return best;
}

BattleActions::MyScore BattleActions::GetMyScore(std::int64_t playerId) {
  const auto& fighters = PreloadCache().Fighters;
  // Looks the player up without adding an entry; someone who hasn't fought gets the default score.
  const auto totals = fighters.find(playerId);
  return totals == fighters.end() ? MyScore{} : MyScore{totals->second.Champion, totals->second.Tank.Score};
}

int BattleActions::FirstOf(std::int64_t myGuildId, bool swap) const {
  // Gives the index of the team to list first: 1 only if a swap is wanted and the player's guild
  // is guild 2 alone. For guilds 5 and 8, guild 8 gets 1 with a swap, so its fighters come first;
  // the getters for the second team use the other index.
  return swap && myGuildId == Battle.Guild2Id.Value() && myGuildId != Battle.Guild1Id.Value() ? 1 : 0;
}
const std::set<std::int64_t>& BattleActions::GetGuild1FighterIds(std::int64_t myGuildId, bool swap) {
  return PreloadCache().Ids[FirstOf(myGuildId, swap)];
}
const std::set<std::int64_t>& BattleActions::GetGuild2FighterIds(std::int64_t myGuildId, bool swap) {
  return PreloadCache().Ids[1 - FirstOf(myGuildId, swap)];
}
std::int64_t BattleActions::GetTeam1DummiesScore(std::int64_t myGuildId, bool swap) {
  return PreloadCache().DummiesScore[FirstOf(myGuildId, swap)];
}
std::int64_t BattleActions::GetTeam2DummiesScore(std::int64_t myGuildId, bool swap) {
  return PreloadCache().DummiesScore[1 - FirstOf(myGuildId, swap)];
}

void BattleActions::DownloadMissingFightersInfo(std::function<void()> onFinish) {
  auto* profiles = FindService<IPlayersProfiles>();
  std::vector<std::int64_t> missing;
  const Teams teams = GetTeams();
  for (const FighterList* team : {&teams.Team1, &teams.Team2}) {
    for (const Fighter& fighter : *team) {
      const std::int64_t id = fighter->GetId();
      // Dummies have no profile, and ids already requested are not requested again.
      if (id <= 0 || _downloadingFightersInfo.contains(id)) continue;
      if (profiles == nullptr || !profiles->IsLevelKnown(id)) missing.push_back(id);
    }
  }
  if (missing.empty()) {
    if (onFinish) onFinish();
    return;
  }
  if (profiles == nullptr) return;
  // Must come before the request, which takes over the list and whose callback empties this set.
  _downloadingFightersInfo.insert(missing.begin(), missing.end());
  profiles->GetPlayersProfile(std::move(missing), [self = Ref<BattleActions>(this), onFinish](bool) {
    // The battle may have discarded this object by the time the answer arrives; onFinish is called
    // even then.
    if (self) self->_downloadingFightersInfo.clear();
    if (onFinish) onFinish();
  });
}

}  // namespace Zemlo
