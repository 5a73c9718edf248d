#pragma once

#include <cstdint>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Zemlo {

// The level-ups that the player has not collected yet.
class ILevelUps : public ICustomService {
 public:
  // Resolved while no level-up is waiting or being shown. Take the current promise and wait for it.
  virtual Promise<> LevelUpFinished() const = 0;
  // Whether the level-up panel will release the energy and the gems of this update. Already true in the callback of a
  // request, before the panel has learnt of the level-up.
  virtual bool Holds(std::int32_t updateNumber) const = 0;
};

}  // namespace Zemlo
