#pragma once

#include <cstdint>

#include "engine/math/Saturated.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"

namespace Zemlo {

// The experience between the start of the player's level and the next one, or 0 if it is not known.
inline std::int64_t LevelSpan() {
  const Player* player = Live().Player.get();
  if (player == nullptr || !player->XpForCurrentLevel.IsSent() || !player->XpForNextLevel.IsSent()) return 0;
  return player->XpForNextLevel.Value() - player->XpForCurrentLevel.Value();
}

// What a percentage of the player's current level is worth.
inline std::int64_t ExperienceOf(double percent) {
  return Saturated(percent / 100 * static_cast<double>(LevelSpan()));
}

}  // namespace Zemlo
