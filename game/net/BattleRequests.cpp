/*
 * Builds the battle messages that fill in their fields by hand. Each constructor passes its
 * endpoint to LoggedMessage and then adds its fields in order.
 */
#include "game/net/BattleRequests.h"

namespace Zemlo::Messages {

BattleMoveMessage::BattleMoveMessage(std::int32_t multiplier, std::int32_t line, std::int64_t battleId,
                                     RollSlotType forcedMove, bool isAuto, std::string_view name)
    : LoggedMessage(name) {
  Add("multiplier", multiplier);
  Add("line", line);
  Add("battle_id", battleId);
  // None leaves the field out; any other value is sent by its name rather than its number.
  if (forcedMove != RollSlotType::None) Add("dev_force_move", NameOf(forcedMove));
  AddFlag("is_auto", isAuto);
}

CritGameMessage::CritGameMessage(std::uint64_t nanoSeconds, std::optional<float> debugRatio)
    : LoggedMessage("battle/critgame") {
  Add("ts", nanoSeconds);
  AddIfGiven("debug_ratio", debugRatio);
}

// Uses the same endpoint, battle number and step number fields as TrainingMoveMessage, but reports
// crit_game_result where that one sends the multiplier.
TutorialCritGameMessage::TutorialCritGameMessage(bool isWin, std::int64_t battleNo, std::int32_t stepNo,
                                                 std::optional<float> debugRatio)
    : LoggedMessage("battle/tutorial") {
  AddDigits("tut_battle_no", battleNo);
  AddDigits("dice_move_no", stepNo);
  AddFlag("crit_game_result", isWin);
  AddIfGiven("debug_ratio", debugRatio);
}

}  // namespace Zemlo::Messages
