#pragma once

#include "parts/dormant/clicker/model/controller/MiniGamePanelConfig.h"

namespace Wavecrest {

struct DormantClickerResultConfig : PanelConfig {
  explicit DormantClickerResultConfig(Parts::ClickerMiniGames::MiniGamesResult result) : Result(std::move(result)) {}
  const Parts::ClickerMiniGames::MiniGamesResult Result;
};

}  // namespace Wavecrest
