#pragma once

#include "framework/core/IEventData.h"
#include "game/flow/battle/BattleData.h"

namespace Zemlo {

// The scene has placed the fighters of its line.
struct BattleHeroesUpdatedEventData : IEventData {
  BattleData::Fighters Team1, Team2;              // all fighters
  BattleData::Fighters Additional1, Additional2;  // those without a hero
  bool InitialSetup = false;
};

}  // namespace Zemlo
