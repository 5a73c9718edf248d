#pragma once

#include <cstdint>
#include <optional>

#include "game/flow/battle/BattleData.h"

namespace Zemlo {

struct TrainingGoal {
  std::int64_t GoldAmount = 0;  // shown in the ranking
  std::int64_t Points = 0;      // the score to reach
};

// A training battle. It is held on the client; the server only decides each roll.
struct TrainingData {
  std::int64_t Id = 0;  // the negated number of the training
  std::int32_t LineIndex = 0;
  std::int64_t DisplayedScore = 0;            // the battle's score as last shown
  std::int64_t DelayedScore = 0;              // of a roll whose result is not shown yet
  std::int32_t StepNo = 1;                    // the number of the roll that is being played
  std::int32_t PlayButtonStepNo = 1;          // the number of the next roll, counted as soon as the server has answered
  std::optional<std::int32_t> LevelUpStepNo;  // the roll whose result comes with a level-up
  bool CanRollAfterGoal = false;
  std::optional<TrainingGoal> Goal;
  BattleData::Fighters Team1;
  BattleData::Fighters Team2;
  bool CountOnlyMyPlayerScore = true;

  std::int64_t CurrentScore() const;
  std::int64_t EnemyScore() const;
  // Adds to a fighter's score. Afterwards only this fighter has a ScoreDiff.
  void ChangeScore(std::int64_t fighterId, std::int64_t score);

  BattleData::Fighters GetCurrentRanking() const;           // highest score first
  std::int32_t GetTrainingPlace(std::int64_t score) const;  // 0 if there are no fighters
  std::int32_t GetMyTrainingPlace() const;
  const BattleData::Fighter* FindFighter(std::int64_t id) const;
};

}  // namespace Zemlo
