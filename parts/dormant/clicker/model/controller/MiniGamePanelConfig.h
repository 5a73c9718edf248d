#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "framework/ui/panels/PanelSettings.h"
#include "parts/dormant/clicker/model/config/StageEnums.h"

namespace Parts::ClickerMiniGames {

class CollectionOfStages;

// How a mini-game has ended: after all stages with a bonus of 0 to 100 percent for each, by a lost stage without any
// bonus, or skipped by the player with a single 0.
struct MiniGamesResult {
  StageGameEndResult GameResult = StageGameEndResult::None;
  std::vector<std::int32_t> Bonuses;
};

struct MiniGamePanelConfig : PanelConfig {
  using FinishCallback = std::function<void(const MiniGamesResult&)>;

  MiniGamePanelConfig(std::shared_ptr<ClickerMiniGames::CollectionOfStages> collectionOfStages,
                      FinishCallback onFinishAllStages, std::int32_t endScore, std::int32_t bonusMaxPercent)
      : CollectionOfStages(std::move(collectionOfStages)),
        OnFinishAllStages(std::move(onFinishAllStages)),
        EndScore(endScore),
        BonusMaxPercent(bonusMaxPercent) {}

  const std::shared_ptr<ClickerMiniGames::CollectionOfStages> CollectionOfStages;  // none of them played
  const FinishCallback OnFinishAllStages;                                          // called exactly once
  const std::int32_t EndScore;         // shared out over the stages for display
  const std::int32_t BonusMaxPercent;  // per stage
};

}  // namespace Parts::ClickerMiniGames
