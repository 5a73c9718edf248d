#pragma once

#include <cstdint>

namespace Zemlo {

// Cards of the first set.
constexpr std::uint64_t Signpost = 3011, MilkCart = 3012, Boots = 3013, Inn = 3014, TollBridge = 3015, House = 3019;

}  // namespace Zemlo
