#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "parts/core/controller/PartController.h"
#include "parts/dormant/clicker/model/config/ClickerMiniGamesData.h"
#include "parts/dormant/clicker/model/controller/MiniGamePanelConfig.h"

namespace Parts::ClickerMiniGames {

class IStageConfigBase;
class IStageGameBase;
class StageConfigBase;

// Plays the mini-game of an item, such as a recipe, in the panel "ClickerMiniGames".
class ClickerMiniGamesController : public PartController<GameplayModel, IClickerMiniGamesStaticModel> {
 public:
  // Resolves when the player has finished. Rejected if the item has no playable stage.
  Promise<MiniGamesResult> PlayMiniGames(std::uint64_t gameId, std::uint64_t recipeId, std::int32_t baseEndScore,
                                         std::int32_t bonusPercent);
  // After a lost stage the panel stays open until its caller is ready to show the result.
  void CloseMiniGames();

  // These return null if the static data lacks what they need.
  std::shared_ptr<ClickerMiniGamesData> GetMiniGames(std::uint64_t itemId) const;
  std::shared_ptr<IStageGameBase> GetGameInstance(const std::shared_ptr<ClickerMiniGameData>& game) const;
  std::shared_ptr<const IStageConfigBase> GetConfig(const std::shared_ptr<ClickerMiniGameData>& game) const;

  static std::shared_ptr<StageConfigBase> DeserializeConfig(std::string_view text, VisualizationType visualizationType);
  static std::shared_ptr<StageConfigBase> DeserializeConfig(StageType type, std::string_view text);
};

}  // namespace Parts::ClickerMiniGames
