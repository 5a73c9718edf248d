#pragma once

#include "framework/core/ICustomService.h"

namespace Zemlo {

// Reports whether a tutorial is running. Registered by the game.
class ITutorialState : public ICustomService {
 public:
  virtual bool IsAnyTutorialActive() const = 0;
};

bool IsAnyTutorialActive();

}  // namespace Zemlo
