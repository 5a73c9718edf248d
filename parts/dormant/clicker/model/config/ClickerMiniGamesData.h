#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/data/Array.h"
#include "framework/staticdata/LazyMap.h"
#include "parts/dormant/clicker/model/config/StageEnums.h"

namespace Parts {
class IStaticItems;
}

namespace Parts::ClickerMiniGames {

// One stage of an item's mini-game.
class ClickerMiniGameData : public Bridge {
 public:
  std::int32_t Index = 0;
  void SetIndex(std::int32_t index) { Index = index; }

  std::uint64_t ConfigId = 0;
  ClickerMiniGames::VisualizationType VisualizationType = {};  // replaces that of the config
};

// The stages of an item, in playing order. A static item has them as "games".
class ClickerMiniGamesData : public Array<ClickerMiniGameData> {};

// The stage configurations by id. Each is JSON text inside a JSON string.
class StaticClickerMiniGameConfigs : public LazyMap<std::uint64_t, std::string> {
 public:
  using LazyMap::LazyMap;
};

// The static data that the host supplies to the module.
class IClickerMiniGamesStaticModel {
 public:
  virtual IStaticItems* Items() const = 0;
  virtual const StaticClickerMiniGameConfigs* ClickerMiniGameConfigs() const = 0;  // may be null

 protected:
  ~IClickerMiniGamesStaticModel() = default;
};

}  // namespace Parts::ClickerMiniGames
