#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "game/tutorial/training/TrainingData.h"

namespace Zemlo {

// Creates the three training battles. A resumed tutorial continues one of them.
class TrainingsDataInitializer {
 public:
  // `initialBattleNo` is 1 to 3, or 0 for none.
  TrainingsDataInitializer(std::int32_t initialBattleNo, std::int32_t initialStepNo)
      : InitialBattleNo(initialBattleNo), InitialStepNo(initialStepNo) {}
  virtual ~TrainingsDataInitializer() = default;

  virtual std::vector<TrainingData> GetData() const;

  const std::int32_t InitialBattleNo;
  const std::int32_t InitialStepNo;

 protected:
  struct Training {
    TrainingGoal Goal;
    std::array<std::int64_t, 9> Scores;  // of the other fighters; all below the goal
  };
  std::vector<TrainingData> CreateTrainings(std::span<const Training> trainings) const;

 private:
  static BattleData::Fighters CreateFighters(std::int64_t battleId, std::span<const std::int64_t> scores);
  void Resume(TrainingData& training) const;
};

// The battles of the tutorial with critical minigames, which brings more points.
class VuderiTrainingsDataInitializer : public TrainingsDataInitializer {
 public:
  using TrainingsDataInitializer::TrainingsDataInitializer;
  std::vector<TrainingData> GetData() const override;
};

}  // namespace Zemlo
