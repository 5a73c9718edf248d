/*
 * Registers the battle properties, compares fighters by their logged values and counts the views
 * that have finished an attack.
 */
#include "game/shell/binding/BattleProperties.h"

#include "game/model/battle/BattleLines.h"

namespace Zemlo {

TYPE(BattleDataFighterProperty, PropertyBase) {}
TYPE(BattleIdProperty, PropertyBase) {}
TYPE(BattleLineDelayedScoreProperty, PropertyBase) {}
TYPE(BattleLineIndexProperty, PropertyBase) {}
TYPE(BattlePreviewShouldScrollProperty, PropertyBase) {}
TYPE(BattlePreviewSlotsProperty, PropertyBase) {}
TYPE(CompetitionProperty, PropertyBase) {}
TYPE(CritAttackConfigProperty, PropertyBase) {}
TYPE(GetHitProperty, PropertyBase) {}
TYPE(FighterProperty, PropertyBase) {}
TYPE(PerformAttackProperty, PropertyBase) {
  Event("_onAttackPerformed", &PerformAttackProperty::_onAttackPerformed);
  Handler("OnPerformed", &PerformAttackProperty::OnPerformed);
}

bool FighterProperty::IsSame(const std::shared_ptr<const FighterLog>& first,
                             const std::shared_ptr<const FighterLog>& second) const {
  // If one is null, they are the same only when both are.
  if (!first || !second) return first == second;
  return first->Id.Value() == second->Id.Value() && first->Score.Value() == second->Score.Value();
}

void PerformAttackProperty::OnPerformed() {
  // With three wired views, the first two calls only count and the third raises the event.
  // Listeners added in code do not raise the number to reach.
  if (++_callbacks >= ListenersCount()) _onAttackPerformed.Invoke();
}

}  // namespace Zemlo
