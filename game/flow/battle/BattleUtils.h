#pragma once

#include <cstdint>
#include <optional>

namespace Zemlo {

struct BattleUtils {
  // The second team of the battle is drawn on the left.
  static bool SwapSide(std::optional<std::int64_t> battleId);
};

}  // namespace Zemlo
