#pragma once

#include <cstdint>
#include <map>
#include <memory>

#include "parts/dormant/clicker/model/config/ClickerMiniGamesData.h"

namespace Wavecrest {

// The stages, and the games of the recipes, which the product's static data lacks: content/static/clicker.json.
class ClickerData {
 public:
  ClickerData();

  const Parts::ClickerMiniGames::StaticClickerMiniGameConfigs& Stages() const { return _stages; }
  // Adds the games to items that have none.
  void AddGames(const IStaticItems& items) const;

 private:
  Parts::ClickerMiniGames::StaticClickerMiniGameConfigs _stages;
  std::map<std::uint64_t, std::shared_ptr<Parts::ClickerMiniGames::ClickerMiniGamesData>> _games;
};

}  // namespace Wavecrest
