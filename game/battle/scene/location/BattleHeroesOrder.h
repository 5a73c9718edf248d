#pragma once

#include "engine/scene/Component.h"
#include "game/flow/battle/BattleData.h"

namespace Zemlo {

// Chooses the fighters of a line that get a hero.
class BattleHeroesOrder : public Component {
 public:
  struct Teams {
    BattleData::Fighters Team1, Team2;
    BattleData::Fighters Additional1, Additional2;  // the others
  };
  virtual Teams Get(std::int64_t battleId, std::int32_t lineIndex, const BattleData::Fighters& allTeam1,
                    const BattleData::Fighters& allTeam2) = 0;
};

}  // namespace Zemlo
