/*
 * Carries a mini-game's result and the dish's icon id to the result panel; both are const and stay
 * fixed once constructed.
 */
#pragma once

#include "parts/dormant/clicker/model/controller/MiniGamePanelConfig.h"

namespace Wavecrest {

struct DormantClickerResultConfig : PanelConfig {
  DormantClickerResultConfig(Parts::ClickerMiniGames::MiniGamesResult result, std::uint64_t dishIconId)
      : Result(std::move(result)), DishIconId(dishIconId) {}
  const Parts::ClickerMiniGames::MiniGamesResult Result;
  const std::uint64_t DishIconId;
};

}  // namespace Wavecrest
