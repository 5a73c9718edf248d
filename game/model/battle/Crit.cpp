/*
 * Binds the data of critical rolls to the server's field names, from the start of the bar to the
 * outcome of the attack.
 */
#include "game/model/battle/Crit.h"

#include "framework/data/BoolConverter.h"

namespace Zemlo {

TYPE(CritGameInit, Bridge) {
  Member("nts", &CritGameInit::StartNanoSeconds);
  Member("start", &CritGameInit::Start);
  Member("range_a", &CritGameInit::RangeMin);
  Member("range_b", &CritGameInit::RangeMax);
}
TYPE(CritGame, Bridge) {
  Member("is_win", &CritGame::IsWin).Read<BoolConverter>();
  Member("rel_fighter_id", &CritGame::OpponentId);
  Member("score", &CritGame::Score);
  Member("xp", &CritGame::Xp);
}
TYPE(CritResult, Bridge) {
  Member("block", &CritResult::Blocked);
  Member("pl", &CritResult::OpponentId);
  Member("sc", &CritResult::Score);
  // With a score of 80 and 100 here, GetUncappedScore returns 100.
  Member("uncap_sc", &CritResult::UncappedScore);
  Member("sh", &CritResult::OpponentShieldsLeft);
  Member("xp", &CritResult::Xp);
  Member("uncap_xp", &CritResult::UncappedXp);
  Member("xpkill", &CritResult::XpKill);
}
TYPE(CritAttack, Bridge) {
  // Values are matched by their order, so the two members below must stay in this sequence: the
  // attacker first, then the opponent.
  ByPosition();
  Member("attacker_id", &CritAttack::AttackerId);
  Member("opponent_id", &CritAttack::OpponentId);
}

}  // namespace Zemlo
