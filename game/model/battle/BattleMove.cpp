/*
 * Binds the player's last roll to the server's field names and protects it from clearing during a
 * tutorial.
 */
#include "game/model/battle/BattleMove.h"

#include "game/model/session/Tutorial.h"

namespace Zemlo {

ENUM(RollSlotType, None, Attack, Crit, Energy, Xp, BigXp, Shield, Gift, SetRecipe, SoftCurrency, Attack2x, Sabotage)
    .UnknownIsZero();

TYPE(BattleMove, Bridge) {
  Local(&BattleMove::ChangedGuildRankingPosition);
  Member("slots", &BattleMove::Slots);
  Member("type", &BattleMove::Type);
  Member("val", &BattleMove::Amount);
  Member("uncap_val", &BattleMove::UncappedAmount);
  Member("crit_result", &BattleMove::CritResult);
  Member("critgame_init", &BattleMove::CritgameInit);
}

void BattleMove::Clear() {
  if (IsAnyTutorialActive()) return;
  Bridge::Clear();
  // This flag is not registered with the members above, so it is reset by hand.
  WasLevelUp = false;
}

}  // namespace Zemlo
