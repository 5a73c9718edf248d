#pragma once

#include <cstdint>

namespace Zemlo {

// The values are states of switches in templates.
enum class BattleState : std::int32_t { NotStarted = 0, Skirmish = 1, Finished = 2 };

// What the battle panel may offer. A battle module may answer with an enumeration that continues this one.
enum class BattleStateForBattlePanel : std::int32_t {
  OtherGuildBattle = 0,
  MyGuildBattle = 1,
  Finished = 2,
  PlayerStillInTutorial = 3,
};

}  // namespace Zemlo
