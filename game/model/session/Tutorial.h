#pragma once

#include "framework/core/ICustomService.h"

namespace Zemlo {

// The game registers who knows whether the player is being shown how to play.
class ITutorialState : public ICustomService {
 public:
  virtual bool IsAnyTutorialActive() const = 0;
};

bool IsAnyTutorialActive();

}  // namespace Zemlo
