#pragma once

#include "framework/data/Bridge.h"
#include "parts/core/contracts/BonusBarContracts.h"

namespace Zemlo {

// Settings of the bonus bar shown after a critical roll, e.g. [true,1.5,0.2].
class CritGameSettings : public Bridge, public IBonusBarSettings {
 public:
  float WinRange = 0;
};

}  // namespace Zemlo
