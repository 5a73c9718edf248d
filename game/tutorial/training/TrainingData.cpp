/*
 * Answers questions about the scores and places in one training battle, and books new points. Both
 * teams count as one field for the ranking, while the score of a side is either the sum of its
 * team or the player's own. Nothing is cached, so each answer follows the fighters' current
 * scores.
 */
#include "game/tutorial/training/TrainingData.h"

#include <algorithm>

#include "engine/math/Saturated.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

namespace {

std::int64_t SumOfScores(const BattleData::Fighters& team) {
  std::int64_t sum = 0;
  // Stops at the limit of the type instead of overflowing.
  for (const BattleData::Fighter& fighter : team) AddSaturated(sum, fighter.CurrentScore);
  return sum;
}

}  // namespace

const BattleData::Fighter* TrainingData::FindFighter(std::int64_t id) const {
  for (const BattleData::Fighters* team : {&Team1, &Team2}) {
    const auto found = std::ranges::find(*team, id, &BattleData::Fighter::Id);
    if (found != team->end()) return &*found;
  }
  return nullptr;
}

std::int64_t TrainingData::CurrentScore() const {
  if (!CountOnlyMyPlayerScore) return SumOfScores(Team1);
  const BattleData::Fighter* me = FindFighter(MyPlayerId());
  return me == nullptr ? 0 : me->CurrentScore;
}

std::int64_t TrainingData::EnemyScore() const {
  return SumOfScores(Team2);
}

void TrainingData::ChangeScore(std::int64_t fighterId, std::int64_t score) {
  // The roll's points are booked now, so they must not be counted a second time as delayed.
  DelayedScore = 0;
  for (BattleData::Fighters* team : {&Team1, &Team2}) {
    for (BattleData::Fighter& fighter : *team) {
      // Done for everyone, which clears the difference left by the roll before. An unknown id
      // therefore changes no score, but still clears the differences.
      fighter.PreviousScore = fighter.CurrentScore;
      if (fighter.Id == fighterId) fighter.CurrentScore += score;
    }
  }
}

BattleData::Fighters TrainingData::GetCurrentRanking() const {
  BattleData::Fighters ranking = Team1;
  ranking.insert(ranking.end(), Team2.begin(), Team2.end());
  // Fighters with equal scores keep their order, those of Team1 before those of Team2.
  std::ranges::stable_sort(ranking, std::greater(), &BattleData::Fighter::CurrentScore);
  return ranking;
}

std::int32_t TrainingData::GetTrainingPlace(std::int64_t score) const {
  const BattleData::Fighters ranking = GetCurrentRanking();
  const auto better = std::ranges::count_if(ranking, [&](const auto& fighter) { return fighter.CurrentScore > score; });
  // Equal scores share a place: among 50, 30, 30 and 10, a score of 30 has one better and is
  // second. A score of 5 has four better and would be fifth, but is capped at 4.
  return static_cast<std::int32_t>(std::min(better + 1, std::ssize(ranking)));
}

std::int32_t TrainingData::GetMyTrainingPlace() const {
  const BattleData::Fighter* me = FindFighter(MyPlayerId());
  return GetTrainingPlace(me == nullptr ? 0 : me->CurrentScore);
}

}  // namespace Zemlo
