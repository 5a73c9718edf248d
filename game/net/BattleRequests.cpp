#include "game/net/BattleRequests.h"

namespace Zemlo::Messages {

BattleMoveMessage::BattleMoveMessage(std::int32_t multiplier, std::int32_t line, std::int64_t battleId,
                                     RollSlotType forcedMove, bool isAuto, std::string_view name)
    : LoggedMessage(name) {
  Add("multiplier", multiplier);
  Add("line", line);
  Add("battle_id", battleId);
  if (forcedMove != RollSlotType::None) Add("dev_force_move", NameOf(forcedMove));
  AddFlag("is_auto", isAuto);
}

}  // namespace Zemlo::Messages
