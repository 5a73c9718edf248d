#pragma once

#include <cstdint>
#include <optional>

namespace Zemlo {

struct BattleUtils {
  // Returns true if the battle's second team is drawn on the left.
  static bool SwapSide(std::optional<std::int64_t> battleId);
};

}  // namespace Zemlo
