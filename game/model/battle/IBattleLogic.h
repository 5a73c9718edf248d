#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "framework/core/ICustomService.h"

namespace Zemlo {

class Battle;
class BattleActionsBase;

// Supplies the logic for each battle type.
class IBattleLogic : public ICustomService {
 public:
  virtual std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) = 0;
  // Returns the battle that receives attack points claimed outside a battle.
  virtual std::optional<std::int64_t> GetBattleToUseAttackPoints() = 0;
};

}  // namespace Zemlo
