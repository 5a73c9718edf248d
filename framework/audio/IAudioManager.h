#pragma once

#include <string>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Halvik {

// Plays the game's sounds by the names of their events.
class IAudioManager : public ICustomService {
 public:
  // Resolved when the sound has ended.
  virtual Promise<> PlaySound(const std::string& soundName) = 0;
};

}  // namespace Halvik
