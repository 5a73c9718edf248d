#pragma once

#include "framework/core/ICustomService.h"

namespace Zemlo {

// Measures how long the loading screen is shown.
class IGameLoadingMonitor : public ICustomService {
 public:
  virtual void BeginGameLoading() = 0;
  virtual void EndGameLoading() = 0;
};

}  // namespace Zemlo
