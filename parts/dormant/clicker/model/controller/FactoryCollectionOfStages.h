#pragma once

#include <memory>
#include <vector>

#include "parts/dormant/clicker/model/stage/CollectionOfStages.h"

namespace Parts::ClickerMiniGames {

// Creates stages from their configurations, wherever those come from.
struct FactoryCollectionOfStages {
  // Returns null if the configuration is null, incomplete or of no known kind.
  static std::shared_ptr<IStageGameBase> GetGame(const std::shared_ptr<const IStageConfigBase>& config);
  static std::vector<std::shared_ptr<IStageGameBase>> GetGames(
      const std::vector<std::shared_ptr<const IStageConfigBase>>& configs);
  static std::shared_ptr<CollectionOfStages> GetCollectionOfStages(
      const std::vector<std::shared_ptr<const IStageConfigBase>>& configs);
};

}  // namespace Parts::ClickerMiniGames
