#include "game/shell/contracts/HeldRewards.h"

#include "framework/core/FindService.h"
#include "game/shell/contracts/services/ILevelUps.h"

namespace Zemlo {

void HeldRewards::Release(std::optional<Vector2> energyStart, std::optional<Vector2> xpStart,
                          std::optional<Vector2> gemsStart) {
  const auto* levelUps = FindService<ILevelUps>();
  if (levelUps != nullptr && _energy.UpdateNumber() && levelUps->Holds(*_energy.UpdateNumber())) {
    _energy.HandOver();
    _gems.HandOver();
  }
  _energy.Release(energyStart);
  _xp.Release(xpStart);
  _gems.Release(gemsStart);
}

}  // namespace Zemlo
