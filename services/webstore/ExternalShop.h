#pragma once

#include <cstdint>

#include "framework/data/Bridge.h"
#include "framework/data/Primitive.h"

namespace Halvik {

// What the game server reports about the web store. A member of the data root.
class ExternalShop : public Bridge {
 public:
  Primitive<std::int32_t> OffersCount;  // purchases waiting to be collected
};

}  // namespace Halvik
