/*
 * Turns model fighters into plain snapshots and answers questions about the changes of one
 * message. The line queries go through Find and report a line that the message lacks as nullopt,
 * which callers must tell apart from a change of zero. Their answers are copies, so they stay
 * valid when Lines changes later. ToString gives the same data as log text.
 */
#include "game/flow/battle/BattleData.h"

#include "engine/base/Format.h"
#include "game/model/battle/BattleLines.h"

namespace Zemlo {

std::optional<BattleData::Fighter> BattleData::Fighter::CreateFrom(std::int64_t battleId, std::int32_t lineIndex,
                                                                   const FighterLog* log, std::int64_t delayedScore) {
  // The previous score is the current one less what is still hidden, never below zero: a score of
  // 50 with 20 delayed gives 30, and with 80 delayed gives 0.
  if (!log) return {};
  const std::int64_t score = log->Score.Value();
  return Fighter{.Id = log->Id.Value(),
                 .BattleId = battleId,
                 .LineIndex = lineIndex,
                 .CurrentScore = score,
                 .PreviousScore = std::max<std::int64_t>(0, score - delayedScore),
                 .Name = log->Name(),
                 .LineOwner = log->IsLineOwner()};
}

void BattleData::AddUpdate(std::int32_t number) {
  // Numbers keep their order of arrival, and a repeated one is dropped.
  if (std::ranges::count(UpdateNumbers, number) == 0) UpdateNumbers.push_back(number);
}

void BattleData::AddUpdate(const std::vector<std::int32_t>& numbers) {
  for (std::int32_t number : numbers) AddUpdate(number);
}

// The pointer leads into Lines, so it is good only until Lines is changed.
const BattleData::Line* BattleData::Find(std::int32_t lineIndex) const {
  const auto found = std::ranges::find(Lines, lineIndex, &Line::LineIndex);
  return found == Lines.end() ? nullptr : &*found;
}

std::optional<BattleData::Score> BattleData::TryGetLineScore(std::int32_t lineIndex) const {
  const Line* line = Find(lineIndex);
  if (!line) return {};
  return Score{line->CurrentScoreTeam1, line->CurrentScoreTeam2};
}

std::optional<BattleData::Score> BattleData::TryGetLineScoreChange(std::int32_t lineIndex) const {
  const Line* line = Find(lineIndex);
  if (!line) return {};
  return Score{line->CurrentScoreTeam1 - line->PrevScoreTeam1, line->CurrentScoreTeam2 - line->PrevScoreTeam2};
}

std::optional<std::int64_t> BattleData::TryGetLinePlayerScoreChange(std::int32_t lineIndex,
                                                                    std::int64_t playerId) const {
  const Line* line = Find(lineIndex);
  if (!line) return {};
  // Only fighters changed by the message are searched. A player who is not among them gets 0,
  // since the line is known and his score there did not move.
  for (const Fighters* team : {&line->FightersTeam1, &line->FightersTeam2}) {
    const auto fighter = std::ranges::find(*team, playerId, &Fighter::Id);
    if (fighter != team->end()) return fighter->ScoreDiff();
  }
  return 0;
}

std::optional<BattleData::FullTeams> BattleData::TryGetFullTeams(std::int32_t lineIndex) const {
  const Line* line = Find(lineIndex);
  if (!line) return {};
  return FullTeams{line->FullTeam1, line->FullTeam2};
}

namespace {

std::string TextOf(std::string_view title, const BattleData::Fighters& team) {
  std::string text;
  for (const auto& fighter : team) {
    if (!text.empty()) text += "        ";
    // Prints what the fighter gained, not his total: 40 to 55 appears as 15.
    text += Format("id: {0} score: {1}", fighter.Id, fighter.ScoreDiff());
  }
  return std::string(title) + text + "\n";
}

std::string TextOf(const BattleData::Line& line) {
  return Format("line index: {0}\nscore team 1: {1}\nscore team 2: {2}\n", line.LineIndex, line.CurrentScoreTeam1,
                line.CurrentScoreTeam2) +
         TextOf("team 1: ", line.FightersTeam1) + TextOf("team 2: ", line.FightersTeam2);
}

}  // namespace

std::string BattleData::ToString() const {
  std::string numbers;
  for (std::int32_t number : UpdateNumbers) numbers += (numbers.empty() ? "" : ", ") + std::to_string(number);
  std::string text = "update id(s): " + numbers + Format("\nrequest id: {0}", RequestId);
  if (BattleId) {
    text += Format("\nbattle id: {0}\n lines:", *BattleId);
    for (const Line& line : Lines) text += "\n" + TextOf(line);
  }
  // Experience and energy are logged as differences, so spent energy shows as a negative number.
  if (PlayerId) {
    text += Format("\nplayer id: {0}\nxp: {1}\nenergy: {2}", *PlayerId, PlayerCurrentXp - PlayerPreviousXp,
                   PlayerCurrentEnergy - PlayerPreviousEnergy);
  }
  return text;
}

}  // namespace Zemlo
