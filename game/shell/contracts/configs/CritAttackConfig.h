#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

#include "framework/ui/panels/PanelSettings.h"
#include "game/model/battle/Crit.h"

namespace Zemlo {

// For every crit panel.
struct CritAttackConfig : PanelConfig {
  using CloseAction = std::function<void(std::int64_t wonScore)>;

  CritAttackConfig(std::shared_ptr<Zemlo::CritResult> critResult, bool wasLevelUp, std::int32_t updateNumber,
                   std::optional<std::int64_t> battleId, std::optional<std::int32_t> lineIndex, CloseAction onClose)
      : CritResult(std::move(critResult)),
        WasLevelUp(wasLevelUp),
        UpdateNumber(updateNumber),
        BattleId(battleId),
        LineIndex(lineIndex),
        OnClose(std::move(onClose)) {}

  std::shared_ptr<Zemlo::CritResult> CritResult;  // may be null
  bool WasLevelUp;                                // the same update raised the player's level
  std::int32_t UpdateNumber;                      // of the roll's answer
  std::optional<std::int64_t> BattleId;
  std::optional<std::int32_t> LineIndex;
  CloseAction OnClose;  // runs once, when the result is collected
};

}  // namespace Zemlo
