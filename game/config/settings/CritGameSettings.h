#pragma once

#include "framework/data/Bridge.h"
#include "parts/core/contracts/BonusBarContracts.h"

namespace Zemlo {

// The bar that runs after a critical roll: [true,1.5,0.2].
class CritGameSettings : public Bridge, public IBonusBarSettings {
 public:
  float WinRange = 0;
};

}  // namespace Zemlo
