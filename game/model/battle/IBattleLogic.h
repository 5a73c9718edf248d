#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "framework/core/ICustomService.h"

namespace Zemlo {

class Battle;
class BattleActionsBase;

// Knows the kinds of battles.
class IBattleLogic : public ICustomService {
 public:
  virtual std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) = 0;
  // Where attack points go that the player claims elsewhere.
  virtual std::optional<std::int64_t> GetBattleToUseAttackPoints() = 0;
};

}  // namespace Zemlo
