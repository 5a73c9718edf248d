#pragma once

#include <cstdint>

namespace Zemlo {

// The screens of the first-start tutorial. See PanelType.
enum class TutorialPanelType : std::int32_t {
  None = 0,
  TrainingRankingPanel = 1,
  TrainingBattleSummaryPanel = 2,
  TrainingPanel = 3,
  HeroCreationPanel = 4,
  TutorialBoxMessageCompleted = 5,
  TutorialBoxMessage = 6,
  TutorialBoxMessageBattleGoals = 7,
};

}  // namespace Zemlo
