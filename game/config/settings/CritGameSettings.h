#pragma once

#include "framework/data/Bridge.h"

namespace Zemlo {

// The bar that runs after a critical roll: [true,1.5,0.2].
class CritGameSettings : public Bridge {
 public:
  bool Bouncing = false;  // a stop counts on either side
  float AnimationTime = 0;
  float WinRange = 0;
};

}  // namespace Zemlo
