#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "parts/core/controller/PartController.h"

namespace Zemlo {
class Battle;
class BattleActions;
}  // namespace Zemlo

namespace Wavecrest {

// Finds the current line of the guild's battle.
class RollController : public PartControllerBase {
 public:
  struct Place {
    std::shared_ptr<Zemlo::Battle> Battle;
    std::int32_t Line = 0;
    std::int64_t LineEnd = 0;  // server time

    BattleActions& Actions() const;
  };
  // Returns nullopt between battles.
  std::optional<Place> Current() const;
};

}  // namespace Wavecrest
