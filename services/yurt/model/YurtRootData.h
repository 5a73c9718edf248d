#pragma once

#include <cstdint>
#include <string>

#include "framework/data/Bridge.h"

namespace Halvik {

// What the game server reports about the account service. A member of the data root.
class YurtRootData : public Bridge {
 public:
  Primitive<std::string> GameAccountToken;  // lets the account service link the current game account
  Primitive<std::int64_t> Coins;
};

}  // namespace Halvik
